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
  moves?: [days: number, status: number][]
  payments?: [days: number, amount?: number, paymentMethod?: number][]
}

const sales = ({ part, people }: Shop) =>
  ({
    sale5: {
      days: 27,
      customer: people.daniel,
      lines: [stocked(part.headlight, 2)],
      moves: [
        [27, 4],
        [26, 5],
      ],
    },
    counterSale: {
      days: 18,
      lines: [stocked(part.oil20, 2), stocked(part.fuse)],
      moves: [[18, 4]],
      payments: [[18, undefined, 0]],
    },
    sale4: {
      days: 12,
      customer: people.gabriela,
      lines: [stocked(part.sparkPlug, 4), stocked(part.airFilter), labour('Instalación', 200)],
      moves: [[12, 4]],
      payments: [[12, undefined, 2]],
    },
    sale3: {
      days: 6,
      customer: people.fleet,
      lines: [stocked(part.oil, 10), stocked(part.oilFilter, 2)],
      moves: [[5, 3]],
      payments: [[5, 1000, 3]],
    },
    sale2: { days: 2, customer: people.bruno, lines: [stocked(part.brakeHose, 2)], moves: [[1, 2]] },
    sale0: { days: 0, customer: people.ana, lines: [stocked(part.coolant, 2), stocked(part.cabinFilter)] },
  }) satisfies Record<string, Sale>

export function seedSales(shop: Shop, { sell, move, pay }: Workshop) {
  const { past, name } = shop.books

  return mapValues(sales(shop), ({ days, customer, lines, moves = [], payments = [] }: Sale, key): Later<Service> => {
    let sale!: Service
    past(days, '11:20', () => {
      sale = sell(customer, lines)
      name({ [key]: sale })
    })
    for (const [days, status] of moves) past(days, '11:40', () => move(sale, status))
    for (const [days, amount, method] of payments) past(days, '11:50', () => pay(sale, amount, method))
    return () => sale
  })
}
export type Sales = ReturnType<typeof seedSales>
