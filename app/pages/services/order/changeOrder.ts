import { Company } from '@api/models/accounts'
import { Service, type Repair } from '@api/models/services'
import { all } from '@/core/screen/steps'
import {
  authorizeRepairs,
  authorizesByMoving,
  partsLeaving,
  returnStock,
  type OrderChange,
  type StockMove,
} from '@/rules/authorisation'
import { hasNote, orderNote } from '@/rules/payments'
import { CANCELLED, FINISHED, isSale } from '@/rules/status'
import { forgetChange, oneAtATime, RETURN, type Once } from './oneAtATime'

const update = (order: Service, fields: Partial<Service>) => Company.services.updateById({ fk: order.id }, fields)

const moveStock = async (order: Service, stock: StockMove, once: Once, request = 'stock') =>
  stock && once(request, () => Service.updateStock({ id: order.id }, stock))

const approve = (repairs: Repair[], once: Once) =>
  repairs.map(({ id }) =>
    once(`repair ${id}`, () => Company.servicePackages.updateById({ fk: id }, { customerApproval: true })),
  )

/** Writes down what the customer owes, unless that was done by his own answer or by a request whose answer got lost. */
async function owe(order: Service, credit?: string | number | null) {
  const notes = await Company.promissoryNotes({
    filter: { where: { documentId: order.id, documentDiscriminator: 'Service', deleted: false } },
  })
  if (!notes.length) await Company.promissoryNotes.create(orderNote(order, credit))
}

/** When the order was first finished. Known from now on, even if the server tells it only later: parts leave once. */
export const finishedAt = (order: Service, answer: Service, status: number) =>
  answer.finishedAt ?? order.finishedAt ?? (status === FINISHED ? new Date() : undefined)

/** The order's lines as they are now: an authorisation has just made them. */
async function readParts(order: Service) {
  const { serviceParts } = await Company.services.findById({ fk: order.id, filter: { include: 'serviceParts' } })
  return { ...order, serviceParts }
}

/** What follows from the update of an order is sent once that has succeeded. */
const ways = {
  async apply(order: Service, change: OrderChange, once: Once): Promise<Service> {
    const answer = await once('order', () => update(order, change.order))
    await all([...approve(change.approved, once), moveStock(order, change.stock, once)])
    return answer
  },

  async authorize(order: Service, repairs: Repair[], once: Once): Promise<Service> {
    if (order.authorized) return order
    const change = authorizeRepairs(order, repairs, { by: Company.getCurrentId()!, at: new Date() })
    const answer = await once('authorized', () => update(order, change.order))
    await all([
      ...approve(repairs, once),
      hasNote(answer) && once('note', () => owe(answer, order.customer?.credit)),
      moveStock(order, change.stock, once),
    ])
    return answer
  },

  async move(order: Service, status: number, once: Once): Promise<Service> {
    const answer = await once('status', () => update(order, { status }))
    if (isSale(order)) {
      await moveStock(order, partsLeaving(order, status), once)
      return answer
    }
    const authorized = authorizesByMoving(order) && (await ways.authorize(order, order.servicePackages ?? [], once))
    await once('record', () => Company.editServiceStatus({ id: order.companyId, fk: order.id }, { status }))
    if (status === FINISHED && !order.finishedAt)
      await moveStock(order, partsLeaving(await readParts(order), status), once, 'parts')
    return { ...answer, ...authorized, status, finishedAt: finishedAt(order, answer, status) }
  },

  async cancel(order: Service, _: undefined, once: Once): Promise<Service> {
    await moveStock(order, returnStock(order), once, RETURN)
    return ways.move(order, CANCELLED, once)
  },

  /** The parts come back first: an order that is gone could no longer be asked for them. */
  async delete(order: Service, _: undefined, once: Once): Promise<Service> {
    await moveStock(order, returnStock(order), once, RETURN)
    return once('order', () => update(order, { deleted: true }))
  },
}

const { run, isHalfDone, finishChange } = oneAtATime(ways)
export { finishChange, forgetChange, isHalfDone }

/** Sends a change that a rule of the orders list or the board has worked out. */
export const changeOrder = (order: Service, name: string, change: OrderChange) => run('apply', order, change, name)

/** Authorises a quote with the repairs ticked, and writes the note of what the customer now owes. */
export const authorizeOrder = (order: Service, repairs: Repair[]) => run('authorize', order, repairs)

/** The order detail moves an order or sale to a status. Moving a quote on authorises it with all its repairs. */
export const changeStatus = (order: Service, status: number) => run('move', order, status, `move ${status}`)

/** Gives the parts back to the stock, then cancels. */
export const cancelOrder = (order: Service) => run('cancel', order, undefined)

/** Gives the parts back to the stock, then deletes. */
export const deleteOrder = (order: Service) => run('delete', order, undefined)
