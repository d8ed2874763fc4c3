import type { ModelName } from '../api/relations'
import { keys } from './keys'
import { trackingCode } from './rules/orders'
import type { Stored, World } from './world'

/** What belongs to an order, with the field that names it. Those that others name come first. */
const belongings: [ModelName, string][] = [
  ['ServicePackage', 'serviceId'],
  ['PromissoryNote', 'documentId'],
  ['Service_parts', 'serviceId'],
  ['Service_masters', 'serviceId'],
  ['Spayment', 'serviceId'],
  ['Expense', 'parentExpenseId'],
  ['Note', 'serviceId'],
]

function copyOrder(world: World, order: Stored) {
  const copies = new Map<unknown, number>()
  const copy = (model: ModelName, row: Stored, own: object = {}) => {
    const fields = Object.entries(structuredClone(row)).map(([key, value]) => [
      key,
      keys.has(key) ? (copies.get(value) ?? value) : value,
    ])
    copies.set(row.id, world.insert(model, { ...Object.fromEntries(fields), ...own }).id)
  }
  copy('Service', order, { filesPrefix: trackingCode() })
  for (const [model, key] of belongings) for (const row of world.having(model, key as never, order.id)) copy(model, row)
}

/** Fills an account with copies of its orders until it has so many, for a look at a workshop after some years. */
export function copyOrders(world: World, companyId: number, count: number) {
  const orders = world.having('Service', 'companyId', companyId).filter(({ serviceType }) => serviceType !== 1)
  if (!orders.length) return
  for (let made = orders.length; made < count; made++) copyOrder(world, orders[made % orders.length]!)
}
