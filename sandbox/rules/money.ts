import { endOfMonth, endOfWeek, setDate, startOfDay } from 'date-fns'
import type { RecordOf } from '../../api/resource'
import { reach } from '../access'
import { create } from '../records'
import { Refusal, type World } from '../world'
import type { Caller, RuleTable } from './index'

type Service = RecordOf<'Service'>
type Payment = RecordOf<'Spayment'>
type Expense = RecordOf<'Expense'>

/** Amounts are compared in cents: 33.30 three times is 99.90 to everybody but the machine. */
export const cents = (amount: unknown) => Math.round(Number(amount ?? 0) * 100)
export const sum = (amounts: unknown[]) => amounts.reduce((total: number, amount) => total + cents(amount), 0) / 100
const amounts = (records: { amount: number }[]) => records.map(({ amount }) => amount)
const live = (expenses: Expense[]) => expenses.filter((expense) => !expense.deleted)

const expensesOf = (world: World, id: number, discriminator: Expense['discriminator']) =>
  live(world.having('Expense', 'parentExpenseId', id)).filter((expense) => expense.discriminator === discriminator)

const payed = (order: Service, world: World) => sum(amounts(world.having('Spayment', 'serviceId', order.id)))

/** What the parts, the labour and the expenses of an order cost; before its authorisation the lines are its repairs'. */
function costs(order: Service, world: World): number {
  const repairs = world.having('ServicePackage', 'serviceId', order.id)
  const records = order.authorized || order.serviceType === 1
  const parts = records
    ? world.having('Service_parts', 'serviceId', order.id)
    : repairs.flatMap(({ parts = [] }) => parts)
  const masters = records
    ? world.having('Service_masters', 'serviceId', order.id)
    : repairs.flatMap(({ masters = [] }) => masters)
  return sum([
    ...parts.map((line) => Number(line.cost ?? 0) * Number(line.quantity ?? 1)),
    ...masters.map((line) => line.cost),
    ...amounts(expensesOf(world, order.id, 'Service')),
  ])
}

const paidOff = (note: RecordOf<'PromissoryNote'>, world: World) =>
  sum([
    ...amounts(world.having('Spayment', 'promissoryNoteId', note.id)),
    ...amounts(live(world.having('Expense', 'promissoryNoteId', note.id))),
  ])

const refunded = (memo: RecordOf<'CreditMemo'>, world: World) => sum(amounts(expensesOf(world, memo.id, 'CreditMemo')))

interface Movement {
  bankId: number
  transactionType: number
  out: boolean
  amount: number
  documentId?: number | null
}

/** Moves a bank's balance and writes the movement that shows it. */
export function moveMoney(world: World, { bankId, transactionType, out, amount, documentId }: Movement, by?: Caller) {
  const bank = world.get('Bank', bankId)
  if (!bank) return
  const balance = Number(bank.balance ?? 0)
  world.insert('FinancialTransaction', {
    bankId,
    transactionType,
    type: out ? 1 : 0,
    amount,
    balance,
    documentId,
    personId: by?.account.id,
    createdAt: world.now().toISOString(),
  })
  world.set('Bank', bank, { balance: sum([balance, out ? -amount : amount]) })
}

/** The kind of movement that a payment makes, and the kind that takes it back. */
function paymentKinds(payment: Payment, world: World): [number, number] {
  if (payment.turnId) return [3, 11]
  return world.get('Service', payment.serviceId)?.serviceType === 1 ? [2, 10] : [1, 8]
}
const expenseKinds: Partial<Record<string, [number, number]>> = {
  employee: [4, 12],
  Service: [5, 13],
  invoice: [6, 14],
  Expense: [7, 9],
  CreditMemo: [7, 9],
}

function movePayment(payment: Payment, world: World, by: Caller | undefined, back: boolean) {
  const { bankId, amount, serviceId } = payment
  if (!bankId) return
  const transactionType = paymentKinds(payment, world)[back ? 1 : 0]
  moveMoney(world, { bankId, transactionType, out: back, amount, documentId: serviceId }, by)
}

function moveExpense(expense: Expense, world: World, by: Caller | undefined, back: boolean) {
  const { bankId, amount, discriminator = '', parentExpenseId } = expense
  const kinds = expenseKinds[discriminator]
  // Recurring expenses and what is paid of them stay out of the banks.
  if (!bankId || !kinds || expense.regularExpenseId) return
  const documentId = kinds[0] === 7 ? null : parentExpenseId
  moveMoney(world, { bankId, transactionType: kinds[back ? 1 : 0], out: !back, amount, documentId }, by)
}

/** By pay period: its days, and its last day as seen from a day within it. */
const periods: Record<number, { days: number; end: (day: Date) => Date }> = {
  1: { days: 7, end: (day) => endOfWeek(day, { weekStartsOn: 0 }) },
  2: { days: 15, end: (day) => (day.getDate() <= 15 ? setDate(day, 15) : endOfMonth(day)) },
  3: { days: 30, end: endOfMonth },
}

/** Each employee with a salary is owed it once a period. */
export function owePay(world: World, employee: RecordOf<'Employee'>) {
  const period = periods[Number(employee.paymentPeriod)]
  if (!period || !Number(employee.salary) || employee.active === false || employee.deleted) return
  const dueDate = startOfDay(period.end(world.now())).toISOString()
  const notes = world.having('PromissoryNote', 'personId', employee.id)
  if (notes.some((note) => note.dueDate === dueDate)) return
  const note = { amount: Number(employee.salary), percentage: 100, days: period.days, dueDate }
  const person = { personId: employee.id, personDiscriminator: 'Employee' as const, companyId: employee.companyId }
  create(world, 'PromissoryNote', note, undefined, person)
}

/** A new day may begin a new pay period. */
export function newDay(world: World) {
  const today = +startOfDay(world.now())
  if (world.day === today) return
  world.day = today
  for (const employee of world.all('Employee')) owePay(world, employee)
}

export const money: RuleTable = {
  Service: {
    own: ['payed', 'covered', 'profit'],
    derived: {
      payed,
      covered: (order, world) => cents(order.price) > 0 && cents(payed(order, world)) >= cents(order.price),
      profit: (order, world) => sum([order.price, -costs(order, world)]),
    },
  },
  PromissoryNote: {
    own: ['paid', 'covered'],
    derived: {
      paid: paidOff,
      covered: (note, world) => cents(paidOff(note, world)) >= cents(note.amount),
    },
  },
  CreditMemo: {
    own: ['payed', 'covered'],
    derived: {
      payed: refunded,
      covered: (memo, world) => cents(refunded(memo, world)) >= cents(memo.price),
    },
  },
  Spayment: {
    check: (payment, _, { world, by }) => {
      if (payment.serviceId) reach({ world, by }, 'Service', payment.serviceId)
    },
    created: (payment, { world, by }) => movePayment(payment, world, by, false),
    removed: (payment, { world, by }) => movePayment(payment, world, by, true),
  },
  Expense: {
    defaults: () => ({ active: true }),
    check({ discriminator = '', transactionType }, expense) {
      // The screens name the movement themselves, except for a refund.
      const expected = discriminator === 'CreditMemo' ? undefined : expenseKinds[discriminator]?.[0]
      if (!expense && transactionType !== expected)
        throw new Refusal(400, `An expense "${discriminator}" is no movement ${transactionType}`)
    },
    created: (expense, { world, by }) => moveExpense(expense, world, by, false),
    changed(expense, before, { world, by }) {
      const moved = expense.amount !== before.amount || expense.bankId !== before.bankId
      if (!before.deleted && (expense.deleted || moved)) moveExpense(before, world, by, true)
      if (!expense.deleted && moved) moveExpense(expense, world, by, false)
    },
    removed(expense, { world, by }) {
      if (!expense.deleted) moveExpense(expense, world, by, true)
    },
  },
  Employee: {
    defaults: () => ({ type: 1 }),
    own: ['assigned'],
    derived: {
      assigned: (employee, world) => world.having('Company', 'employeeId', employee.id).some((user) => !user.deleted),
    },
    created: (employee, { world }) => owePay(world, employee),
    changed: (employee, _, { world }) => owePay(world, employee),
  },
}
