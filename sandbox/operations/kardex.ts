/*
 * Lists stock movements for the kardex screen. The filters are first turned into the set of
 * accounts to look at, a date condition and helpers that compare one value with one filter; then
 * each Kardex row is joined with its part, order, brand and turn and tested against them. The rows
 * that remain go through list, which adds the part, the person and the company and sorts them.
 */
import type { KardexFilters } from '../../api/models/inventory'
import type { RecordOf } from '../../api/resource'
import { list, matches } from '../query'
import type { Context, Operations } from './index'

/** The stock movements that the filters leave, newest first. An empty filter restricts nothing. */
function movements({ world, by, body }: Context) {
  // The date is split off because it is a range; the filters that remain can be compared as lists
  // of values.
  const { date, ...filters }: KardexFilters = body.filters ?? {}
  const main = world.get('Company', by!.dataAccount)!
  const zone = filters.zoneId ? world.having('Company', 'zoneId', Number(filters.zoneId)).map((one) => one.id) : []
  const chosen = [filters.companyIds ?? []].flat().map(Number)
  // A branch looks at itself alone by default, a main company at its whole group. A zone goes
  // before chosen companies, and those before this default; a zone without companies yields no
  // rows rather than falling back.
  const group = main.masterCompanyId ? new Set([main.id]) : by!.group
  const accounts = filters.zoneId ? zone : chosen.length ? chosen : [...group]

  type Key = keyof typeof filters
  // One value or a list both become strings, so 7 and '7' are equal. Empty strings drop out after
  // the conversion, which lets a 0 survive as '0'.
  const wanted = (key: Key) => [filters[key] ?? []].flat().map(String).filter(Boolean)
  const any = (key: Key, value: unknown) => !wanted(key).length || wanted(key).includes(String(value))
  // Half a range is ignored; both ends themselves are excluded.
  const where = date?.startDate && date.endDate ? { createdAt: { gt: date.startDate, lt: date.endDate } } : {}
  const ofOrders: Key[] = ['orderType', 'salesChannel', 'cashierId', 'turnId']
  // Movements without an order stay in the list until one of these filters is used.
  const needsOrder = ofOrders.some((key) => wanted(key).length)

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
    // The group test holds even for accounts named in the filters, so a foreign company id finds
    // nothing. families returns at least one entry, possibly undefined, which lets a part without
    // family pass when no family is asked for. A sale (serviceType 1) without a channel counts as
    // channel 4.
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

export const kardex: Operations = { 'Kardex.getKardex': { run: movements } }
