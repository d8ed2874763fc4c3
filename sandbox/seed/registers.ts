/*
 * Seeds the registers with their shifts, and discounts for the point of sale. A shift is up to
 * three dated steps, opening, sale and closing, which share the turn and a running total of the
 * cash. The sale is made and paid through the workshop's own functions, so the payment takes the
 * turn from the sale. Discounts are added first and then linked by id from a family, a brand or a
 * part.
 */
import type { CashCount, PosDiscount, Turn } from '../../api/models/sales'
import { mapValues } from './books'
import { stocked } from './lines'
import type { Shop } from './orders'
import type { Workshop } from './work'

/**
 * Whole-number keys come out in ascending order however they are written, so 100, 50, 20 gives $20
 * first.
 */
const count = (quantities: Record<number, number>): CashCount[] =>
  Object.entries(quantities).map(([value, qty]) => ({ label: `$${value}`, value: Number(value), qty }))
const worth = (counted: CashCount[]) => counted.reduce((sum, { value, qty }) => sum + value * qty, 0)

const startCashDetail = count({ 100: 3, 50: 2, 20: 5 })
/**
 * 20 * 5 + 50 * 2 + 100 * 3 = 500, the cash that each shift starts with.
 */
const startCash = worth(startCashDetail)

/** Registers, with shifts that the selling terminal has written. */
function seedShifts({ books, part }: Shop, { sell, move, pay }: Workshop) {
  const { world, add, past } = books
  const names = { first: 'Caja 1', second: 'Caja 2', spare: 'Caja de apoyo' }
  const { first, second } = mapValues(names, (name) => add('PosCashier', { name }))
  add('PosCashier', { name: 'Caja anterior', deleted: true })

  /** A shift that sells five litres of oil; `end` is given the cash that must be there. */
  function shift(days: number, cashierId: number, end?: (mustEndCash: number) => Partial<Turn>) {
    // Set by the opening step and read by the later ones, so those must run after it.
    let turn!: Turn
    let cash = startCash
    past(days, '09:00', () => {
      const loginDate = world.now().toISOString()
      const start = { sellerId: world.accounts.counter, loginDate, startCash, startCashDetail }
      turn = add('Turn', { ...start, cashierId, status: 0 })
    })
    past(days, '12:00', () => {
      const sale = sell(undefined, [stocked(part.oil20, 5)], { salesChannel: 4, turnId: turn.id })
      move(sale, 4)
      // Without an amount, pay settles all that is left and returns the payment, whose amount goes
      // into the expected cash.
      cash += pay(sale, undefined, 0).amount
    })
    // A shift without `end` stays open, with status 0.
    if (end)
      past(days, '18:00', () => {
        const logoutDate = world.now().toISOString()
        world.set('Turn', turn, { status: 1, logoutDate, mustEndCash: cash, ...end(cash) })
      })
  }
  shift(8, second.id, () => ({}))
  // The count comes to 1190. As the excess is fixed at 0, the sale must bring in at least 690 on
  // top of the 500, or missingAmount turns negative.
  shift(1, first.id, (mustEndCash) => {
    const endCashDetail = count({ 500: 2, 100: 1, 50: 1, 20: 2 })
    const endRealCash = worth(endCashDetail)
    return { endCashDetail, endRealCash, exceedingAmount: 0, missingAmount: mustEndCash - endRealCash }
  })
  shift(0, first.id)
}

function seedDiscounts({ books, family, brand, part }: Shop) {
  const { add, change, day } = books
  // Returns the id for the caller to link. The type goes with the target: 0 for a family, 1 for a
  // brand, 2 for a part.
  const discount = (name: string, percentage: number, type: number, from: number, to: number) =>
    add('PosDiscount', {
      name,
      percentage,
      type,
      startDate: day(from, '00:00'),
      endDate: day(to, '23:59'),
    } satisfies Partial<PosDiscount>).id
  change('PartFamily', family.fluids, { posDiscountId: discount('Mes del aceite', 10, 0, -10, 20) })
  change('Partbrand', brand.frenox, { posDiscountId: discount('Frenos seguros', 15, 1, -3, 27) })
  change('Part', part.battery, { posDiscountId: discount('Batería de temporada', 5, 2, 0, 14) })
  change('Part', part.fuse, { posDiscountId: discount('Liquidación de fusibles', 30, 2, -40, -10) })
}

export function seedRegisters(shop: Shop, work: Workshop) {
  seedShifts(shop, work)
  seedDiscounts(shop)
}
