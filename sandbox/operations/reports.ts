import { differenceInCalendarDays, startOfDay } from 'date-fns'
import type { Balance, CommissionRow, MoneyMovement, PayableLine, ReceivableLine } from '../../api/models/platform'
import type { RecordOf } from '../../api/resource'
import { list, matches, view } from '../query'
import type { World } from '../world'
import type { Context, Operations } from './index'

type Service = RecordOf<'Service'>
type Note = RecordOf<'PromissoryNote'>

const cents = (amount: unknown) => Math.round(Number(amount ?? 0) * 100)
const sum = <T>(records: T[], amount: (record: T) => unknown) =>
  records.reduce((total, record) => total + cents(amount(record)), 0) / 100

/** Strictly between: the dashboard widens its range for that. */
const within = ({ body }: Context) => {
  const start = Date.parse(body.startDate)
  const end = Date.parse(body.endDate)
  return (date: unknown) => Date.parse(String(date)) > start && Date.parse(String(date)) < end
}

/** A record as the screens see it, with the amounts that are computed. */
const seen = <T extends { id: number }>(world: World, model: 'Service' | 'PromissoryNote' | 'CreditMemo', record: T) =>
  view(world, model, record) as unknown as T

/** What customers owe or have paid for: sales, and authorised orders. */
const charged = (world: World, companyId: number) =>
  world
    .having('Service', 'companyId', companyId)
    .filter((order) => !order.deleted && order.status !== 5 && order.price > 0)
    .filter((order) => order.serviceType === 1 || order.authorized === true)
    .map((order) => seen(world, 'Service', order))

/** The status of an order as its account's list describes it. */
function statusEntries(world: World, companyId: number) {
  const entries = world.having('Status', 'companyId', companyId).find((list) => list.type === 0)?.statusList ?? []
  return (id: number) => entries.find((entry) => entry.id === id) ?? { id, description: id === -1 ? 'Cotización' : '' }
}

function servicesStatus(context: Context) {
  const { world, by } = context
  const entryOf = statusEntries(world, by!.dataAccount)
  const inRange = within(context)
  const rows = world
    .having('Service', 'companyId', by!.dataAccount)
    .filter((order) => !order.deleted && inRange(order.date))
  const services = list(world, 'Service', rows, { include: ['vehicle', 'customer', 'employee'], order: 'date ASC' })
  const counts: Record<string, { status: string; count: number }> = {}
  for (const order of services) {
    const id = Number(order.status)
    order.statusObj = entryOf(id)
    counts[id] ??= { status: entryOf(id).description, count: 0 }
    counts[id].count++
  }
  return { counts, services }
}

/** What the discount took off the price that is left, before VAT. */
function discounted({ price, discount, hasIVA, ivaRATE }: Service): number {
  const rate = Number(discount?.rate ?? 0)
  const net = hasIVA ? price / (1 + Number(ivaRATE) / 100) : price
  return rate > 0 && rate < 100 ? net / (1 - rate / 100) - net : 0
}

function statementOfIncome(context: Context) {
  const records = charged(context.world, context.by!.dataAccount).filter((order) => within(context)(order.date))
  const sold = sum(records, (order) => order.price)
  const profited = sum(records, (order) => order.profit)
  return {
    services: records.length,
    sold,
    discounted: sum(records, discounted),
    costs: (cents(sold) - cents(profited)) / 100,
    profited,
  }
}

const name = (person?: { name?: string; lastname?: string }) =>
  [person?.name, person?.lastname].filter(Boolean).join(' ')

function commissions(world: World, order: Service): CommissionRow[] {
  const shared = {
    Company: world.get('Company', order.companyId)?.companyName ?? '',
    Adviser: name(world.get('Company', order.authorizedBy)),
    Service: order.no_order || order.filesPrefix,
    date: order.date,
  }
  const labour = world.having('Service_masters', 'serviceId', order.id).map((line) => ({
    ...shared,
    Technical: name(world.get('Employee', line.employeeId)),
    Class: 'Mano de obra',
    Description: line.description ?? '',
    Quantity: Number(line.quantity ?? 1),
    Price: Number(line.subtotal ?? 0),
    Cost: Number(line.cost ?? 0),
    TABULATED_HOURS: Number(line.quantity ?? 0),
    Real_Worked: Math.round(Number(line.workedMinutes ?? 0) / 0.6) / 100,
  }))
  const parts = world.having('Service_parts', 'serviceId', order.id).map((line) => ({
    ...shared,
    Technical: name(world.get('Employee', order.employeeId)),
    Class: 'Refacción',
    Description: line.name ?? '',
    Quantity: Number(line.quantity ?? 1),
    Price: Number(line.subtotal ?? 0),
    Cost: Number(line.cost ?? 0) * Number(line.quantity ?? 1),
    TABULATED_HOURS: 0,
    Real_Worked: 0,
  }))
  return [...labour, ...parts]
}

function salesCommission(context: Context) {
  const { world, by } = context
  const branches = world.having('Company', 'masterCompanyId', by!.dataAccount).map((branch) => branch.id)
  const records = [by!.dataAccount, ...branches].flatMap((id) => charged(world, id))
  return { data: records.filter((order) => within(context)(order.date)).flatMap((order) => commissions(world, order)) }
}

const layout = (row: string) => ({
  rows: [{ uniqueName: row }],
  columns: [{ uniqueName: 'Measures' }],
  measures: [
    { uniqueName: 'Service', aggregation: 'count' },
    { uniqueName: 'Price', aggregation: 'sum' },
    { uniqueName: 'Cost', aggregation: 'sum' },
  ],
})

/** Due with the first note that is still open, else with the last one, else as the record itself says. */
function dueDate(notes: Note[], record: { dueDate?: unknown; date: unknown }) {
  const sorted = [...notes].sort((a, b) => Date.parse(String(a.dueDate)) - Date.parse(String(b.dueDate)))
  const note = sorted.find((one) => !one.covered) ?? sorted.at(-1)
  return String(note?.dueDate ?? record.dueDate ?? record.date)
}

function line(world: World, total: number, payed: number, date: unknown, due: string, covered: boolean) {
  const days = differenceInCalendarDays(new Date(due), world.now())
  const balance = (cents(total) - cents(payed)) / 100
  const expired = +new Date(due) < +startOfDay(world.now())
  return { total, payed, balance, date: String(date), dueDate: due, covered, expired, diffDays: Math.abs(days) }
}

function balance(context: Context): Balance {
  const { world, by } = context
  const companyId = by!.dataAccount
  const inRange = within(context)
  const notesOf = (id: number) =>
    world
      .having('PromissoryNote', 'documentId', id)
      .filter((note) => !note.deleted)
      .map((note) => seen(world, 'PromissoryNote', note))

  const receivable: ReceivableLine[] = charged(world, companyId).map((order) => ({
    ...line(world, order.price, order.payed, order.date, dueDate(notesOf(order.id), order), order.covered),
    serviceId: order.id,
    serviceType: order.serviceType === 1 ? 'Common.SALE' : 'Common.SERVICE',
  }))

  const bills: PayableLine[] = world
    .having('Invoice', 'companyId', companyId)
    .filter((bill) => !bill.deleted && (bill.hasBill || bill.employeeId))
    .map((bill) => {
      const payments = world
        .having('Expense', 'parentExpenseId', bill.id)
        .filter((expense) => !expense.deleted && expense.discriminator === 'invoice')
      const payed = sum(payments, (payment) => payment.amount)
      const covered = Boolean(bill.payed) || cents(payed) >= cents(bill.total)
      const employee = world.get('Employee', bill.employeeId)
      return {
        ...line(world, Number(bill.total), payed, bill.date, dueDate(notesOf(bill.id), bill), covered),
        invoiceId: bill.id,
        type: employee ? 'Common.EMPLOYEE' : 'Common.INVOICE',
        persona: { name: employee ? name(employee) : (world.get('Provider', bill.providerId)?.name ?? '') },
      }
    })
  const memos: PayableLine[] = world
    .having('CreditMemo', 'companyId', companyId)
    .filter((memo) => !memo.deleted)
    .map((one) => seen(world, 'CreditMemo', one))
    .map((memo) => ({
      ...line(world, Number(memo.price), memo.payed, memo.date, String(memo.date), memo.covered),
      invoiceId: memo.id,
      type: 'Credit Memo',
      persona: { name: name(world.get('Customer', memo.customerId)) },
    }))

  const due = <T extends { dueDate: unknown }>(lines: T[]) =>
    lines
      .filter((one) => inRange(one.dueDate))
      .sort((a, b) => Date.parse(String(a.dueDate)) - Date.parse(String(b.dueDate)))
  const receivableLines = due(receivable)
  const payableLines = due([...bills, ...memos])
  return {
    receivable: {
      allReceivable: sum(receivableLines, (one) => one.total),
      allReceived: sum(receivableLines, (one) => one.payed),
      balance: sum(receivableLines, (one) => one.balance),
      lines: receivableLines,
    },
    payable: {
      allPayable: sum(payableLines, (one) => one.total),
      allPayed: sum(payableLines, (one) => one.payed),
      balance: sum(payableLines, (one) => one.balance),
      lines: payableLines,
    },
    movements: { lines: movements(world, companyId).filter((one) => inRange(one.date)) },
  }
}

const expenseTypes: Record<string, string> = {
  employee: 'TRANSACTION.EXIT_EMPLOYEE',
  Service: 'TRANSACTION.EXIT_SERVICE',
  invoice: 'TRANSACTION.EXIT_INVOICE',
}

function movements(world: World, companyId: number): MoneyMovement[] {
  const number = (id: unknown) => {
    const order = world.get('Service', id)
    return order?.no_order || order?.filesPrefix || world.get('Invoice', id)?.invoiceNumber || ''
  }
  const income = world.having('Spayment', 'companyId', companyId).map((payment) => {
    const sale = world.get('Service', payment.serviceId)?.serviceType === 1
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

/** The stock movements that the filters leave, newest first. An empty filter restricts nothing. */
function kardex({ world, by, body }: Context) {
  const filters = (body.filters ?? {}) as Record<string, unknown>
  const main = world.get('Company', by!.dataAccount)!
  const zone = filters.zoneId ? world.having('Company', 'zoneId', Number(filters.zoneId)).map((one) => one.id) : []
  const chosen = [filters.companyIds ?? []].flat().map(Number)
  const group = main.masterCompanyId ? new Set([main.id]) : by!.group
  const accounts = zone.length || filters.zoneId ? zone : chosen.length ? chosen : [...group]

  const wanted = (key: string) =>
    [filters[key] ?? []]
      .flat()
      .filter((value) => value !== '' && value !== null)
      .map(String)
  const any = (key: string, value: unknown) => !wanted(key).length || wanted(key).includes(String(value))
  const { startDate, endDate } = (filters.date ?? {}) as { startDate?: string; endDate?: string }
  const where = startDate && endDate ? { createdAt: { gt: startDate, lt: endDate } } : {}
  const needsOrder = ['orderType', 'salesChannel', 'cashierId', 'turnId'].some((key) => wanted(key).length)

  /** The one of the part itself, and those chosen on its form. */
  const families = (part?: RecordOf<'Part'>) => [
    part?.partFamilyId,
    ...world.having('PartPartFamily', 'partId', part?.id).map((link) => link.partFamilyId),
  ]

  const rows = world.all('Kardex').filter((row) => {
    const part = world.get('Part', row.partId)
    const order = world.get('Service', row.documentId)
    const brand = world.get('Partbrand', part?.partbrandId)?.name
    const turn = world.get('Turn', order?.turnId)
    return (
      accounts.includes(row.companyId) &&
      by!.group.has(row.companyId) &&
      matches(world, 'Kardex', row, where) &&
      any('movementTypes', row.movementType) &&
      any('partSku', row.sku) &&
      any('partIds', row.partId) &&
      families(part).some((id) => any('familyIds', id)) &&
      any('brand', brand) &&
      any('providerId', part?.providerId) &&
      any('createdBy', row.createdBy) &&
      any('userIds', row.createdBy) &&
      (!needsOrder ||
        (order !== undefined &&
          any('orderType', order.orderType) &&
          any('salesChannel', order.salesChannel ?? (order.serviceType === 1 ? 4 : '')) &&
          any('cashierId', turn?.cashierId) &&
          any('turnId', order.turnId)))
    )
  })
  const named = { fields: { id: true, name: true, companyName: true } }
  const accountsByName = ['person', 'company'].map((relation) => ({ relation, scope: named }))
  return { data: list(world, 'Kardex', rows, { include: ['part', ...accountsByName], order: 'createdAt DESC' }) }
}

export const reports: Operations = {
  'Report.servicesStatus': { run: servicesStatus },
  'Report.statementOfIncome': { run: statementOfIncome },
  'Report.getSalesComission': { run: salesCommission },
  'Report.dynamicReportSlices': {
    run: () => ({ dynamicReportSlices: { stores: layout('Company'), employees: layout('Technical') } }),
  },
  'Report.getBalance': { run: balance },
  'Kardex.getKardex': { run: kardex },
}
