import { Company } from '@api/models/accounts'
import { Service, type Repair } from '@api/models/services'
import { useSteps } from '@/core/steps'
import {
  authorizeRepairs,
  authorizesByMoving,
  partsLeaving,
  returnStock,
  type Approval,
  type OrderChange,
} from '@/rules/authorisation'
import { hasNote, orderNote } from '@/rules/payments'

type Once = ReturnType<typeof useSteps>

const running = new Set<number>()
/** Per order: what it was being changed to when a request failed, with the steps that had succeeded. */
const halfDone = new Map<number, { name: string; once: Once }>()

/**
 * One change at a time for each order, whatever screen asks: a second one meanwhile does nothing and gives undefined.
 * A change that failed half-way goes on where it stopped when the same one is asked for again.
 */
async function oneAtATime<T>(id: number, name: string, work: (once: Once) => Promise<T>): Promise<T | undefined> {
  if (running.has(id)) return undefined
  running.add(id)
  const known = halfDone.get(id)
  const once = known?.name === name ? known.once : useSteps()
  halfDone.set(id, { name, once })
  try {
    const result = await work(once)
    halfDone.delete(id)
    return result
  } finally {
    running.delete(id)
  }
}

const approval = (): Approval => ({ by: Company.getCurrentId()!, at: new Date() })

/** When the order was first finished. Known from now on, even if the server tells it only later: parts leave once. */
export const finishedAt = (order: Service, answer: Service, status: number) =>
  answer.finishedAt ?? order.finishedAt ?? (status === 3 ? new Date() : undefined)

/** The order first; then, side by side, what follows from it. */
async function send(order: Service, change: OrderChange, once: Once, withNote = false) {
  // What follows belongs to the change that went through, even if another one is asked for after a failure.
  const { answer, approved, stock } = await once('order', async () => ({
    ...change,
    answer: await Company.services.updateById({ fk: order.id }, change.order),
  }))
  const approve = ({ id }: Repair) =>
    once(`repair ${id}`, () => Company.servicePackages.updateById({ fk: id }, { customerApproval: true }))
  const owe = () => once('note', () => Company.promissoryNotes.create(orderNote(answer, order.customer?.credit)))
  await Promise.all([
    ...approved.map(approve),
    withNote && hasNote(answer) && owe(),
    stock && once('stock', () => Service.updateStock({ id: order.id }, stock)),
  ])
  return answer
}

/** Sends a change that a rule of the orders list or the board has worked out. */
export const changeOrder = (order: Service, name: string, change: OrderChange) =>
  oneAtATime(order.id, name, (once) => send(order, change, once))

const authorize = (order: Service, repairs: Repair[], once: Once) =>
  send(order, authorizeRepairs(order, repairs, approval()), once, true)

/** Authorises a quote with the repairs ticked, and writes the note of what the customer now owes. */
export const authorizeOrder = (order: Service, repairs: Repair[]) =>
  oneAtATime(order.id, 'authorize', (once) => authorize(order, repairs, once))

/** The order's lines as they are now: an authorisation has just made them. */
async function readParts(order: Service) {
  const { serviceParts } = await Company.services.findById({ fk: order.id, filter: { include: 'serviceParts' } })
  return { ...order, serviceParts }
}

async function move(current: Service, status: number, once: Once): Promise<Service> {
  // A screen opened anew after a failure has an order that is changed already: what follows depends on the old one.
  const { order, answer } = await once('status', async () => ({
    order: current,
    answer: await Company.services.updateById({ fk: current.id }, { status }),
  }))
  if (order.serviceType === 1) {
    const stock = partsLeaving(order, status)
    if (stock) await once('parts', () => Service.updateStock({ id: order.id }, stock))
    return answer
  }
  const authorized = authorizesByMoving(order) ? await authorize(order, order.servicePackages ?? [], once) : {}
  await once('record', () => Company.editServiceStatus({ id: order.companyId, fk: order.id }, { status }))
  if (status === 3 && !order.finishedAt) {
    const stock = partsLeaving(await readParts(order), status)
    if (stock) await once('parts', () => Service.updateStock({ id: order.id }, stock))
  }
  return { ...answer, ...authorized, status, finishedAt: finishedAt(order, answer, status) }
}

/** The order detail moves an order or sale to a status. Moving a quote on authorises it with all its repairs. */
export const changeStatus = (order: Service, status: number) =>
  oneAtATime(order.id, `status ${status}`, (once) => move(order, status, once))

async function giveBack(order: Service, once: Once) {
  const stock = returnStock(order)
  if (stock) await once('return', () => Service.updateStock({ id: order.id }, stock))
}

/** Gives the parts back to the stock, then cancels. */
export const cancelOrder = (order: Service) =>
  oneAtATime(order.id, 'cancel', async (once) => {
    await giveBack(order, once)
    return move(order, 5, once)
  })

/** Gives the parts back to the stock, then deletes: an order that is gone could no longer be asked for them. */
export const deleteOrder = (order: Service) =>
  oneAtATime(order.id, 'delete', async (once) => {
    await giveBack(order, once)
    return once('order', () => Company.services.updateById({ fk: order.id }, { deleted: true }))
  })
