/*
 * Seeds transfers of parts between two branches, and a stock count. ship writes one transfer and,
 * as far as its days are given, cancels, sends or receives it in later steps that share the
 * transfer and its items. Each step acts through the books of the branch that takes it. The count
 * adds its lines and then adjusts the inventory for some of them.
 */
import type { Part, ProductCountItem, Transfer, TransferItems } from '../../api/models/inventory'
import type { Books } from './books'
import type { Shop } from './orders'

interface Shipment {
  from: Books
  to: Books
  code: string
  /** Days ago: written, sent, received. */
  days: number
  sent?: number
  received?: number
  cancelled?: boolean
  lines: [part: Part, quantity: number][]
}

function ship({ from, to, code, days, sent, received, cancelled, lines }: Shipment) {
  const { world, add, call, past } = from
  let transfer!: Transfer
  let items!: TransferItems[]
  // `books` decides which branch makes the call: the sender cancels or sends, the receiver
  // finishes.
  const update = (books: Books, transferParams: Partial<Transfer>) =>
    books.call('Transfer.updateTransfer', transfer.id, { id: transfer.id, transferParams })
  const now = () => world.now().toISOString()

  past(days, '12:30', () => {
    const accounts = { workshopSendId: from.id, workshopReceiveId: to.id }
    transfer = add('Transfer', { ...accounts, filesPrefix: code, serviceType: 2 })
    // Copies the part's details into the item, so that the later steps can work from the items
    // alone.
    items = lines.map(([{ id: partId, name, sku, measure, price, cost, stock }, quantity]) =>
      add('TransferItems', {
        transferId: transfer.id,
        partId,
        name,
        sku,
        measure,
        price,
        cost,
        stock,
        quantity,
        subtotal: 0,
      }),
    )
  })
  if (cancelled) past(days, '13:00', () => update(from, { status: 5, authorized: false }))
  // Compared with undefined because 0 is a valid day, today, and a plain truth test would skip it.
  if (sent !== undefined)
    past(sent, '14:30', () => {
      call('Transfer.updateStock', transfer.id, { parts: items })
      update(from, { status: 2, authorized: true, authorizedBy: from.id, authorizedDate: now() })
    })
  if (received !== undefined)
    past(received, '17:45', () => {
      // The items carry the sender's partId, while the receiver has a part of its own for the same
      // goods, so the call goes by SKU.
      for (const item of items) to.call('Part.updateBySKU', '', { data: { ...item, code } })
      update(to, { status: 4, finishedAt: now() })
    })
  return () => transfer
}

/** Parts that went from one branch to the other, and back. */
export function seedTransfers({ books: owner, part }: Shop, branch: Books, theirs: Record<'oil' | 'sparkPlug', Part>) {
  const { name, past } = owner
  const out = { from: owner, to: branch }
  const home = { from: branch, to: owner }
  ship({
    ...out,
    code: '5d1c70aa',
    days: 30,
    sent: 30,
    received: 29,
    lines: [
      [part.oil, 8],
      [part.airFilter, 1],
    ],
  })
  ship({ ...out, code: '8e02b9f4', days: 22, cancelled: true, lines: [[part.battery, 1]] })
  // Sent and received on the same day works because sending is at 14:30 and receiving at 17:45.
  ship({ ...home, code: 'c47a1d36', days: 18, sent: 17, received: 17, lines: [[theirs.oil, 2]] })
  ship({ ...home, code: '20fe68b1', days: 9, cancelled: true, lines: [[theirs.sparkPlug, 4]] })
  // Without `received`, this transfer and the next stay at status 2, on their way.
  ship({ ...out, code: '93b5ce07', days: 2, sent: 1, lines: [[part.gearOil, 3]] })
  ship({ ...home, code: 'f16d3a58', days: 2, sent: 1, lines: [[theirs.sparkPlug, 8]] })
  ship({ ...home, code: '7ac9e412', days: 1, lines: [[theirs.oil, 4]] })
  const transfer = ship({
    ...out,
    code: 'b80f25d9',
    days: 0,
    lines: [
      [part.brakeHose, 2],
      [part.bushing, 4],
    ],
  })
  // One minute after ship writes a transfer at 12:30, so the record is there when it is asked for.
  past(0, '12:31', () => name({ transfer: transfer() }))
}

/** What was found on the shelf, more or less than the system held. */
export function seedCount({ books, part }: Shop) {
  const { add, call, past, name } = books
  const found: [Part, number][] = [
    [part.fuse, -1],
    [part.bushing, 1],
    [part.belt, 0],
    [part.gasket, -1],
  ]
  past(7, '18:20', () => {
    const items = found.map(([{ id: partId, name, sku, barCode, stock }, diff]): Partial<ProductCountItem> => {
      // The quantity found is the stock plus the difference: with 5 in stock and a diff of -1 it
      // is 4.
      return { partId, name, sku, barCode, stock, diff, quantity: stock + diff }
    })
    const count = add('ProductCount', { folio: '4b7e91c0', items })
    const lines = items.map((item) => add('ProductCountItem', { ...item, productCountId: count.id }))
    // Only the lines of the fuse and the bushing are adjusted; those of the belt and the gasket
    // stay as counted.
    for (const line of lines.slice(0, 2))
      call('ProductCount.adjustInventory', count.id, { id: count.id, partId: line.id })
    name({ count })
  })
}
