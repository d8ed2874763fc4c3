/*
 * Computes the dashboard reports from service orders within a date range. The status report starts
 * from all live orders of the account, whereas the income statement and the sales commission start
 * from charged, which leaves out unauthorised work. charged returns orders through seen, so that
 * computed amounts such as the profit are there to be added up. The commission report then splits
 * each order into labour and part rows, and the slices describe how a pivot table groups such
 * rows.
 */
import type { CommissionRow } from '../../api/models/platform'
import type { RecordOf } from '../../api/resource'
import { list, view } from '../query'
import { sum } from '../rules/money'
import { fullName } from '../text'
import type { World } from '../world'
import type { Context, Operations } from './index'

type Service = RecordOf<'Service'>

/** Strictly between: the dashboard widens its range for that. */
export const within = ({ body }: Context) => {
  const start = Date.parse(body.startDate)
  const end = Date.parse(body.endDate)
  // A date that cannot be parsed gives NaN, and comparisons with NaN are false: such a record is
  // left out, and a missing start or end empties the report.
  return (date: unknown) => Date.parse(String(date)) > start && Date.parse(String(date)) < end
}

/** A record as the screens see it, with the amounts that are computed. */
export const seen = <T extends { id: number }>(
  world: World,
  model: 'Service' | 'PromissoryNote' | 'CreditMemo',
  record: T,
) => view(world, model, record) as unknown as T

/** What customers owe or have paid for: sales, and authorised orders. */
export const charged = (world: World, companyId: number) =>
  world
    .having('Service', 'companyId', companyId)
    .filter((order) => !order.deleted && order.status !== 5 && order.price > 0)
    .filter((order) => order.serviceType === 1 || order.authorized === true)
    .map((order) => seen(world, 'Service', order))

/** The status of an order as its account's list describes it. */
function statusEntries(world: World, companyId: number) {
  // The account's list of type 0 is the one for orders. A status absent from it still gets an
  // entry, with an empty description, or 'Cotización' for -1, so callers need no check.
  const entries = world.having('Status', 'companyId', companyId).find((list) => list.type === 0)?.statusList ?? []
  return (id: number) => entries.find((entry) => entry.id === id) ?? { id, description: id === -1 ? 'Cotización' : '' }
}

function servicesStatus(context: Context) {
  const { world, by } = context
  const entryOf = statusEntries(world, by!.dataAccount)
  const inRange = within(context)
  // Quotes and unauthorised orders count here, unlike in the money reports, which go through
  // charged.
  const rows = world
    .having('Service', 'companyId', by!.dataAccount)
    .filter((order) => !order.deleted && inRange(order.date))
  const services = list(world, 'Service', rows, { include: ['vehicle', 'customer', 'employee'], order: 'date ASC' })
  const counts: Record<string, { status: string; count: number }> = {}
  for (const order of services) {
    const id = Number(order.status)
    order.statusObj = entryOf(id)
    // The first order of a status opens its counter and later ones add to it; three orders in
    // status 2 end as counts[2].count = 3. A status without orders has no entry.
    counts[id] ??= { status: entryOf(id).description, count: 0 }
    counts[id].count++
  }
  return { counts, services }
}

/** What the discount took off the price that is left, before VAT. */
function discounted({ price, discount, hasIVA, ivaRATE }: Service): number {
  const rate = Number(discount?.rate ?? 0)
  // The price already has the discount taken off and the VAT added, so both are undone in turn:
  // 1044 with 16 % VAT is 900 net, and with a 10 % discount 900 / 0.9 - 900 = 100 was taken off.
  const net = hasIVA ? price / (1 + Number(ivaRATE) / 100) : price
  // A rate of 100 would divide by zero; it counts as no discount, as do rates beyond it.
  return rate > 0 && rate < 100 ? net / (1 - rate / 100) - net : 0
}

function statementOfIncome(context: Context) {
  const records = charged(context.world, context.by!.dataAccount).filter((order) => within(context)(order.date))
  const sold = sum(records.map((order) => order.price))
  const profited = sum(records.map((order) => order.profit))
  // Costs are derived, not added up from lines: 1000 sold with 300 of profit means 700 of costs,
  // so the three figures agree.
  return {
    services: records.length,
    sold,
    discounted: sum(records.map(discounted)),
    costs: sum([sold, -profited]),
    profited,
  }
}

/**
 * One row per labour line and one per part line, with the order's own columns repeated on each. An
 * order without lines gives no rows.
 */
function commissions(world: World, order: Service): CommissionRow[] {
  const shared = {
    Company: world.get('Company', order.companyId)?.companyName ?? '',
    Adviser: fullName(world.get('Company', order.authorizedBy)),
    Service: order.no_order || order.filesPrefix,
    date: order.date,
  }
  // Each labour line names its own employee. Minutes become hours with two decimals in one go: 50
  // / 0.6 = 83.3, rounded to 83, is 0.83 hours.
  const labour = world.having('Service_masters', 'serviceId', order.id).map((line) => ({
    ...shared,
    Technical: fullName(world.get('Employee', line.employeeId)),
    Class: 'Mano de obra',
    Description: line.description ?? '',
    Quantity: Number(line.quantity ?? 1),
    Price: Number(line.subtotal ?? 0),
    Cost: Number(line.cost ?? 0),
    TABULATED_HOURS: Number(line.quantity ?? 0),
    Real_Worked: Math.round(Number(line.workedMinutes ?? 0) / 0.6) / 100,
  }))
  // Parts are credited to the employee of the order. Their cost is per unit and gets multiplied, 4
  // units at 50 costing 200, while the price is a subtotal and must not be.
  const parts = world.having('Service_parts', 'serviceId', order.id).map((line) => ({
    ...shared,
    Technical: fullName(world.get('Employee', order.employeeId)),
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
  // Companies that have this account as their master. A branch finds none and reports on itself.
  const branches = world.having('Company', 'masterCompanyId', by!.dataAccount).map((branch) => branch.id)
  const records = [by!.dataAccount, ...branches].flatMap((id) => charged(world, id))
  return { data: records.filter((order) => within(context)(order.date)).flatMap((order) => commissions(world, order)) }
}

/**
 * Apart from 'Measures', these names are keys of the rows that commissions builds; renaming a
 * column there means renaming it here.
 */
const layout = (row: string) => ({
  rows: [{ uniqueName: row }],
  columns: [{ uniqueName: 'Measures' }],
  measures: [
    { uniqueName: 'Service', aggregation: 'count' },
    { uniqueName: 'Price', aggregation: 'sum' },
    { uniqueName: 'Cost', aggregation: 'sum' },
  ],
})

export const reports: Operations = {
  'Report.servicesStatus': { run: servicesStatus },
  'Report.statementOfIncome': { run: statementOfIncome },
  'Report.getSalesComission': { run: salesCommission },
  'Report.dynamicReportSlices': {
    run: () => ({ dynamicReportSlices: { stores: layout('Company'), employees: layout('Technical') } }),
  },
}
