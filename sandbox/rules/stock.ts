import type { RecordOf } from '../../api/resource'
import { create } from '../records'
import type { World } from '../world'
import type { Caller } from './index'

/** Order, sale, transfer and adjustment; every other kind of movement adds to the stock. */
const outgoing = [1, 2, 3, 8]

export interface Movement {
  part: RecordOf<'Part'>
  /** Never negative: the kind of movement tells the direction. */
  quantity: number
  movementType: number
  /** The order, purchase or transfer behind the movement. */
  document?: { id: number }
  /** The code of a transfer, by which its movements open it. */
  folio?: string
  /** Those of the part, unless the document has its own. */
  price?: number
  cost?: number
  by?: Caller
}

/** Moves the stock of a part and writes the kardex row that shows it. */
export function moveStock(
  world: World,
  { part, quantity, movementType, document, folio, price = part.price, cost = part.cost, by }: Movement,
) {
  if (!(quantity > 0)) return
  const change = outgoing.includes(movementType) ? -quantity : quantity
  // Three times 0.1 litres are 0.3.
  const stock = Math.round((Number(part.stock ?? 0) + change) * 1000) / 1000
  world.set('Part', part, { stock })
  const { companyId, id: partId, sku } = part
  const about = { documentId: document?.id, documentFolio: folio, createdBy: by?.account.id }
  create(world, 'Kardex', { companyId, partId, sku, movementType, quantity, price, cost, ...about }, by)
}
