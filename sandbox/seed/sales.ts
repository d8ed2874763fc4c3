/*
 * Seeds counter sales at different stages, from just sold to paid or cancelled. A table describes
 * each sale, and seedSales turns it into dated steps that sell, move and pay through the workshop.
 * The steps of one sale share a variable that the first of them fills, and the caller gets a
 * function for each sale that reads it.
 */
import type { Customer } from '../../api/models/customers'
import type { LabourLine, PartLine, Service } from '../../api/models/services'
import { mapValues } from './books'
import { labour, stocked } from './lines'
import type { Shop } from './orders'
import type { Later, Workshop } from './work'

interface Sale {
  days: number
  /** Nobody in particular over the counter. */
  customer?: Customer
  lines: (PartLine | LabourLine)[]
  /** The days of the statuses after the first. */
  moves?: Record<number, number>
  payments?: [days: number, amount?: number, paymentMethod?: number][]
}

/**
 * `satisfies` checks the entries but keeps their exact keys, on which the Sales type rests. In
 * sale5, status 4 takes the parts out of stock and status 5 brings them back.
 */
const sales = ({ part, people }: Shop) =>
  ({
    sale5: {
      days: 27,
      customer: people.daniel,
      lines: [stocked(part.headlight, 2)],
      moves: { 4: 27, 5: 26 },
    },
    counterSale: {
      days: 18,
      lines: [stocked(part.oil20, 2), stocked(part.fuse)],
      moves: { 4: 18 },
      payments: [[18, undefined, 0]],
    },
    sale4: {
      days: 12,
      customer: people.gabriela,
      lines: [stocked(part.sparkPlug, 4), stocked(part.airFilter), labour('Instalación', 200)],
      moves: { 4: 12 },
      payments: [[12, undefined, 2]],
    },
    sale3: {
      days: 6,
      customer: people.fleet,
      lines: [stocked(part.oil, 10), stocked(part.oilFilter, 2)],
      moves: { 3: 5 },
      payments: [[5, 1000, 3]],
    },
    sale2: { days: 2, customer: people.bruno, lines: [stocked(part.brakeHose, 2)], moves: { 2: 1 } },
    sale0: { days: 0, customer: people.ana, lines: [stocked(part.coolant, 2), stocked(part.cabinFilter)] },
  }) satisfies Record<string, Sale>

export function seedSales(shop: Shop, { sell, move, pay }: Workshop) {
  const { past, name } = shop.books

  return mapValues(sales(shop), ({ days, customer, lines, moves = {}, payments = [] }: Sale, key): Later<Service> => {
    let sale!: Service
    // Selling at 11:20, moving at 11:40 and paying at 11:50 keeps the steps in order when they
    // share a day.
    past(days, '11:20', () => {
      sale = sell(customer, lines)
      name({ [key]: sale })
    })
    // Object keys are strings, hence Number; they come in ascending order, so status 4 goes before
    // 5.
    for (const [status, day] of Object.entries(moves)) past(day, '11:40', () => move(sale, Number(status)))
    for (const [days, amount, method] of payments) past(days, '11:50', () => pay(sale, amount, method))
    // Call it only after the selling step has run; before that it gives undefined, whatever its
    // type says.
    return () => sale
  })
}
export type Sales = ReturnType<typeof seedSales>
