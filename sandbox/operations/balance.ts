/*
 * Builds the balance report of a workshop for a range of dates. Orders, bills and credit memos are
 * each turned into lines of the same shape by `line`, which takes the due date from the promissory
 * notes. The report then filters and sorts these lines by due date and adds up what is left. Bank
 * movements take a separate path, straight from payments and expenses, and are filtered by their
 * own date. Nothing is written to the world.
 */
import { differenceInCalendarDays, startOfDay } from 'date-fns'
import type { Balance, MoneyMovement, PayableLine, ReceivableLine } from '../../api/models/platform'
import type { Moment } from '../../api/resource'
import { cents, sum } from '../rules/money'
import { fullName } from '../text'
import type { World } from '../world'
import type { Context, Operations } from './index'
import { charged, seen } from './reports'

/**
 * The few fields that orders, bills and credit memos share, so that one function can date them
 * all.
 */
interface Dated {
  id: number
  date: Moment
  dueDate?: Moment | null
}
/**
 * Milliseconds, for comparing. An unreadable date gives NaN, and comparisons of order with NaN are
 * false.
 */
const time = (date: Moment) => +new Date(date)

/** Due with the first note that is still open, else with the last one, else as the record itself says. */
function dueDate(world: World, { id, date, dueDate }: Dated): Moment {
  // Notes are found by the document's id alone, whatever kind of document it is.
  const notes = world
    .having('PromissoryNote', 'documentId', id)
    .filter((note) => !note.deleted)
    .map((note) => seen(world, 'PromissoryNote', note))
    .sort((a, b) => time(a.dueDate) - time(b.dueDate))
  // With notes due on the 7th (covered) and the 14th (open) the answer is the 14th; once both are
  // covered it stays the 14th, as the last one.
  const note = notes.find((one) => !one.covered) ?? notes.at(-1)
  return note?.dueDate ?? dueDate ?? date
}

/**
 * The balance goes below zero when more was payed than the total: 100 with 120 payed gives -20.
 * Expired compares with the start of today, so something due today is not expired yet. diffDays
 * has no sign: on the 16th, lines due on the 14th and the 18th both say 2, and only `expired`
 * tells them apart. It looks at the date alone, so a covered line can be expired too.
 */
function line(world: World, record: Dated, total: number, payed: number, covered: boolean) {
  const due = dueDate(world, record)
  return {
    total,
    payed,
    balance: sum([total, -payed]),
    date: record.date,
    dueDate: due,
    covered,
    expired: time(due) < +startOfDay(world.now()),
    diffDays: Math.abs(differenceInCalendarDays(new Date(due), world.now())),
  }
}

const receivable = (world: World, companyId: number): ReceivableLine[] =>
  charged(world, companyId).map((order) => ({
    ...line(world, order, order.price, order.payed, order.covered),
    serviceId: order.id,
    serviceType: order.serviceType === 1 ? 'Common.SALE' : 'Common.SERVICE',
  }))

/** Bills of providers, and what is owed to employees for their tasks. */
const bills = (world: World, companyId: number): PayableLine[] =>
  world
    .having('Invoice', 'companyId', companyId)
    .filter((bill) => !bill.deleted && (bill.hasBill || bill.employeeId))
    .map((bill) => {
      // A bill's payments are the expenses that name it as parent and carry the discriminator
      // 'invoice'; other expenses with that parent do not count.
      const payments = world
        .having('Expense', 'parentExpenseId', bill.id)
        .filter((expense) => !expense.deleted && expense.discriminator === 'invoice')
      const payed = sum(payments.map(({ amount }) => amount))
      // A bill flagged as payed is covered even if its expenses add up to less, while `payed` and
      // `balance` keep showing the expenses. Otherwise the sums are compared in cents, so
      // fractions of a float cannot keep a bill open.
      const covered = Boolean(bill.payed) || cents(payed) >= cents(bill.total)
      const employee = world.get('Employee', bill.employeeId)
      return {
        ...line(world, bill, Number(bill.total), payed, covered),
        invoiceId: bill.id,
        type: employee ? 'Common.EMPLOYEE' : 'Common.INVOICE',
        persona: { name: employee ? fullName(employee) : (world.get('Provider', bill.providerId)?.name ?? '') },
      }
    })

/**
 * Credit memos are owed to customers, so they stand among the payables although their persona is a
 * customer.
 */
const memos = (world: World, companyId: number): PayableLine[] =>
  world
    .having('CreditMemo', 'companyId', companyId)
    .filter((memo) => !memo.deleted)
    .map((memo) => seen(world, 'CreditMemo', memo))
    .map((memo) => ({
      ...line(world, memo, Number(memo.price), memo.payed, memo.covered),
      invoiceId: memo.id,
      type: 'Credit Memo',
      persona: { name: fullName(world.get('Customer', memo.customerId)) },
    }))

/** Kinds of the bank movements, in words. */
const expenseTypes: Record<string, string> = {
  employee: 'TRANSACTION.EXIT_EMPLOYEE',
  Service: 'TRANSACTION.EXIT_SERVICE',
  invoice: 'TRANSACTION.EXIT_INVOICE',
}

function movements(world: World, companyId: number): MoneyMovement[] {
  const number = (id: unknown) => {
    // Tries the id as an order first, then as an invoice. The `||` also passes over empty strings,
    // so an order with an empty no_order shows its filesPrefix.
    const order = world.get('Service', id)
    return order?.no_order || order?.filesPrefix || world.get('Invoice', id)?.invoiceNumber || ''
  }
  const income = world.having('Spayment', 'companyId', companyId).map((payment) => {
    const sale = world.get('Service', payment.serviceId)?.serviceType === 1
    // A payment with a turnId is an ENTRY_POS even when its order is a sale; the kind of order
    // decides only without one.
    const kind = payment.turnId ? 'ENTRY_POS' : sale ? 'ENTRY_SALE' : 'ENTRY_SERVICE'
    return {
      transactionType: 'BALANCE.INCOME',
      transactionType_i18n: `TRANSACTION.${kind}`,
      family1: '',
      family2: '',
      concept1: payment.concept ?? '',
      concept2: number(payment.serviceId),
      date: payment.createdAt,
      amount: Number(payment.amount),
    }
  })
  // Expenses with neither a discriminator nor a regularExpenseId are left out. Kinds that
  // expenseTypes does not know fall back to EXIT_EXPENSE.
  const outgoing = world
    .having('Expense', 'companyId', companyId)
    .filter((expense) => !expense.deleted && (expense.discriminator || expense.regularExpenseId))
    .map((expense) => ({
      transactionType: 'Common.Expense',
      transactionType_i18n: expenseTypes[expense.discriminator ?? ''] ?? 'TRANSACTION.EXIT_EXPENSE',
      family1: world.get('ExpensesFamily', expense.expensesFamilyId)?.name ?? '',
      family2: '',
      concept1: expense.concept ?? '',
      concept2: number(expense.parentExpenseId),
      date: expense.createdAt,
      amount: Number(expense.amount),
    }))
  return [...income, ...outgoing].sort((a, b) => Date.parse(String(a.date)) - Date.parse(String(b.date)))
}

/** What is owed to the workshop and by it, and the money that came and went. */
function getBalance(context: Context): Balance {
  const { world, by } = context
  // The workshop comes from the caller, never from the request body.
  const companyId = by!.dataAccount
  // Due dates lie at the first instant of their day: those of the 1st would stand in no month.
  const [start, end] = [time(context.body.startDate), time(context.body.endDate)]
  // Both ends belong to the range. If either date is left out, its time is NaN and no line fits.
  const inRange = (date: Moment) => time(date) >= start && time(date) <= end
  const due = <T extends ReceivableLine | PayableLine>(lines: T[]) =>
    lines.filter((one) => inRange(one.dueDate)).sort((a, b) => time(a.dueDate) - time(b.dueDate))
  const total = (lines: (ReceivableLine | PayableLine)[], field: 'total' | 'payed' | 'balance') =>
    sum(lines.map((one) => one[field]))

  // The totals below add up only the lines due within the range. Movements go by their own date,
  // so a payment can be listed while its order, due in another month, is not.
  const owed = due(receivable(world, companyId))
  const owing = due([...bills(world, companyId), ...memos(world, companyId)])
  return {
    receivable: {
      allReceivable: total(owed, 'total'),
      allReceived: total(owed, 'payed'),
      balance: total(owed, 'balance'),
      lines: owed,
    },
    payable: {
      allPayable: total(owing, 'total'),
      allPayed: total(owing, 'payed'),
      balance: total(owing, 'balance'),
      lines: owing,
    },
    movements: { lines: movements(world, companyId).filter((one) => inRange(one.date)) },
  }
}

export const balance: Operations = { 'Report.getBalance': { run: getBalance } }
