import { addDays } from 'date-fns'
import type { Customer } from '../../api/models/customers'
import type { Bank } from '../../api/models/finance'
import type { LabourLine, PartLine, Service } from '../../api/models/services'
import type { Vehicle } from '../../api/models/vehicles'
import { view } from '../query'
import type { Books } from './books'
import { repair, type Draft } from './lines'

/** An order from its reception to its last payment. Days count back from today. */
export interface Job {
  vehicle: Vehicle
  received: number
  /** What the reception wrote down. */
  checkIn?: Partial<Service>
  repairs?: Draft[]
  /** Quoted, but not wanted by the customer. */
  refused?: Draft[]
  authorized?: number
  /** The days of the statuses after that. */
  moves?: Record<number, number>
  /** How far the technicians got, by the description of the work. All of it is approved once the order is finished. */
  tasks?: Record<string, number>
  expenses?: [concept: string, amount: number][]
  /** Without an amount, all that is left to pay. */
  payments?: [days: number, amount?: number, paymentMethod?: number][]
}

/** Records that are written in their turn: ask for them once that has come. */
export type Later<T> = () => T

/** What the customer pays for work worth `base`. */
export const charged = (
  base: number,
  { discount, hasIVA, ivaRATE }: Pick<Service, 'discount' | 'hasIVA' | 'ivaRATE'>,
) => {
  const price = base * (1 - discount.rate / 100)
  return hasIVA ? price + (price * ivaRATE) / 100 : price
}
export const sumOf = (repairs: { price?: number }[]) => repairs.reduce((sum, { price }) => sum + price!, 0)

/** Takes orders through a workshop by the same steps, and the same rules, as its screens. */
export function workshop(books: Books, { bank, firstNumber = 1 }: { bank?: Bank; firstNumber?: number } = {}) {
  const { world, id, account, add, change, call, past, since } = books
  const now = () => world.now().toISOString()
  const bankId = bank?.id

  let next = firstNumber
  const number = () => `${account.ordersPrefix}-${String(next++).padStart(4, '0')}`

  function receive({ vehicle, received, checkIn, repairs = [], authorized }: Job): Service {
    const customer = world.get('Customer', vehicle.customerId)!
    const technician = repairs.flatMap(({ masters = [] }) => masters).find(({ employeeId }) => employeeId)
    return add('Service', {
      date: since(received),
      serviceCreatedAt: now(),
      orderType: 1,
      no_order: number(),
      customerId: customer.id,
      vehicleId: vehicle.id,
      kilometers: vehicle.kilometers ?? 0,
      measurementType: 'Kilómetros',
      gas: '2',
      deliveryPerson: `${customer.name} ${customer.lastname ?? ''}`.trim(),
      inspection: {},
      images: [],
      employeeId: authorized === undefined ? undefined : technician?.employeeId,
      pins: 0,
      safetyPins: 0,
      ...checkIn,
    })
  }

  function quote(order: Service, repairs: Draft[]) {
    for (const repair of repairs) add('ServicePackage', { serviceId: order.id, ...repair })
    const packagesPrice = sumOf(repairs)
    change('Service', order, { hasBudget: true, packagesPrice, price: charged(packagesPrice + order.labour, order) })
  }

  /** The whole price is due after the customer's days of credit. */
  function owe({ id: documentId, customerId: personId, price: amount }: Service) {
    const days = Number(world.get('Customer', personId)?.credit ?? 0)
    add('PromissoryNote', {
      days,
      percentage: 100,
      amount,
      dueDate: addDays(world.now(), days).toISOString(),
      documentId,
      documentDiscriminator: 'Service',
      personId,
      personDiscriminator: 'Customer',
    })
  }

  function authorize(order: Service, wanted: Draft[]) {
    const price = charged(sumOf(wanted), order)
    change('Service', order, { authorized: true, authorizedDate: now(), authorizedBy: id, hasBudget: true, price })
    if (order.orderType !== 2) owe(order)
    const names = wanted.map(({ name }) => name)
    const repairs = world.having('ServicePackage', 'serviceId', order.id).filter(({ name }) => names.includes(name))
    for (const repair of repairs) change('ServicePackage', repair, { customerApproval: true })
    call('Service.updateStock', order.id, { servicePackages: repairs.map((repair) => ({ ...repair, toEdit: true })) })
  }

  /** Parts leave with a finished order or a delivered sale, and come back from a cancelled one. */
  function move(order: Service, status: number) {
    const leaving = status === (order.serviceType === 1 ? 4 : 3)
    change('Service', order, { status })
    if (!leaving && status !== 5) return
    const flag = leaving ? { willDiscount: true } : { returnToInventory: true }
    const parts = world.having('Service_parts', 'serviceId', order.id).map((line): PartLine => ({ ...line, ...flag }))
    call('Service.updateStock', order.id, { parts })
  }

  /** A task passes through every state up to its own. */
  function perform(order: Service, goal: (task: string) => number, begin = false) {
    for (const task of world.having('Service_masters', 'serviceId', order.id)) {
      const last = goal(task.description!)
      for (const status of begin ? [2] : [2, 3, last])
        if (status <= last && status > task.status) change('Service_masters', task, { status, updateStatusTime: true })
    }
  }

  function spend(order: Service, concept: string, amount: number) {
    const about = { discriminator: 'Service', parentExpenseId: order.id, transactionType: 5 } as const
    add('Expense', { ...about, concept, amount, paymentMethod: 0, bankId })
  }

  function pay(order: Service, amount?: number, paymentMethod = 3) {
    const rest = () => order.price - Number(view(world, 'Service', order).payed)
    const note = world.having('PromissoryNote', 'documentId', order.id).find(({ deleted }) => !deleted)
    const about = { serviceId: order.id, promissoryNoteId: note?.id, turnId: order.turnId, bankId }
    return add('Spayment', { ...about, amount: amount ?? rest(), paymentMethod, concept: 'Pago del cliente' })
  }

  /** Sells over the counter, or at a register of the point of sale. */
  function sell(
    customer: Customer | undefined,
    lines: (PartLine | LabourLine)[],
    fields: Partial<Service> = {},
  ): Service {
    const { parts = [], masters = [] } = repair('', ...lines)
    const worth = (some: { subtotal?: number }[]) => some.reduce((sum, { subtotal }) => sum + subtotal!, 0)
    const [partsPrice, mastersPrice] = [worth(parts), worth(masters)]
    const sale = add('Service', {
      serviceType: 1,
      orderType: 4,
      no_order: number(),
      customerId: customer?.id,
      partsPrice,
      mastersPrice,
      price: charged(partsPrice + mastersPrice, { discount: { rate: 0 }, hasIVA: true, ivaRATE: 16 }),
      ...fields,
    })
    for (const line of parts) add('Service_parts', { ...line, serviceId: sale.id })
    for (const line of masters) add('Service_masters', { ...line, serviceId: sale.id })
    if (customer) owe(sale)
    return sale
  }

  /** Writes a whole order into the diary. */
  function work(job: Job): Later<Service> {
    const { received, authorized, repairs = [], refused = [], moves = {}, tasks = {} } = job
    const goal = (task: string) => tasks[task] ?? (3 in moves ? 4 : 0)
    let order!: Service
    past(received, '09:20', () => (order = receive(job)))
    if (repairs.length) past(received, '09:50', () => quote(order, [...repairs, ...refused]))
    if (authorized !== undefined) {
      past(authorized, '10:10', () => authorize(order, repairs))
      past(authorized, '10:40', () => perform(order, goal, true))
      past(authorized, '12:10', () => {
        perform(order, goal)
        for (const [concept, amount] of job.expenses ?? []) spend(order, concept, amount)
      })
    }
    for (const [status, days] of Object.entries(moves))
      past(days, status === '2' ? '10:20' : '16:30', () => move(order, Number(status)))
    for (const [days, amount, method] of job.payments ?? []) past(days, '17:30', () => pay(order, amount, method))
    return () => order
  }

  return { number, move, pay, sell, work }
}
export type Workshop = ReturnType<typeof workshop>
