import type { LabourLine, PartLine, Repair } from '../../api/models/services'
import type { RecordOf } from '../../api/resource'
import { view } from '../query'
import { change, create, remove } from '../records'
import type { World } from '../world'
import type { Caller, Rules } from './index'
import { giveBackLine, takeLine } from './stock'

type Service = RecordOf<'Service'>
/** Once an order is authorised, the lines of its repairs are records, and the repair's own lists only show them. */
type StoredRepair = RecordOf<'ServicePackage'> & { _recorded?: boolean }
type Lines = Pick<Repair, 'parts' | 'masters'>

const repairsOf = (world: World, order: Service): StoredRepair[] =>
  world.having('ServicePackage', 'serviceId', order.id)
const partsOf = (world: World, { id }: StoredRepair) => world.having('Service_parts', 'servicePackageId', id)
const mastersOf = (world: World, { id }: StoredRepair) => world.having('Service_masters', 'servicePackageId', id)

const shown = <M extends 'Service_parts' | 'Service_masters'>(model: M, lines: RecordOf<M>[], world: World) =>
  lines.map((line) => view(world, model, line) as unknown as RecordOf<M>)

const sameText = (a: unknown, b: unknown) => String(a ?? '') === String(b ?? '')
const samePart = (a: PartLine, b: PartLine) => sameText(a.partId, b.partId) && sameText(a.name, b.name)
const sameLabour = (a: LabourLine, b: LabourLine) =>
  sameText(a.masterId, b.masterId) && sameText(a.description, b.description)

/** Each line with its record: that of its id, else the first one left that reads the same. */
function paired<L extends { id?: number }, R extends L>(lines: L[], records: R[], same: (a: L, b: L) => boolean) {
  const left = new Set(records)
  const take = (fits: (record: R) => boolean) => {
    const found = [...left].find(fits)
    if (found) left.delete(found)
    return found
  }
  const byId = lines.map((line) => take((record) => record.id === Number(line.id)))
  return lines.map((line, at) => ({ line, record: byId[at] ?? take((record) => same(record, line)) }))
}

function obey(world: World, line: PartLine, record: RecordOf<'Service_parts'>, by?: Caller) {
  if (line.returnToInventory) return giveBackLine(world, record, by)
  if (!line.willDiscount) return
  const order = world.get('Service', record.serviceId)
  if (order && order.serviceType !== 1 && !order.finishedAt)
    world.set('Service', order, { finishedAt: world.now().toISOString() })
  takeLine(world, record, by)
}

/**
 * Brings the records of a repair's lines in step with the lines sent. Records that were not sent stay. What is new in a
 * finished order leaves the stock, unless that is asked for by itself.
 */
function recordLines(
  world: World,
  repair: StoredRepair,
  { parts = [], masters = [] }: Lines,
  by?: Caller,
  takes = true,
) {
  world.set('ServicePackage', repair, { _recorded: true } as Partial<StoredRepair>)
  const { id: servicePackageId, serviceId } = repair
  const { companyId, finishedAt } = world.get('Service', serviceId)!
  const keys = { servicePackageId, serviceId, companyId }

  for (const { line, record } of paired(parts, partsOf(world, repair), samePart)) {
    if (!record && line.toDelete) continue
    const kept = record ?? create(world, 'Service_parts', line, by, keys)
    if (record && line.toEdit) change(world, 'Service_parts', record, { ...line, ...keys }, by)
    if (!record && finishedAt && takes) takeLine(world, kept, by)
    else obey(world, line, kept, by)
    if (line.toDelete) remove(world, 'Service_parts', kept, by)
  }
  for (const { line, record } of paired(masters, mastersOf(world, repair), sameLabour)) {
    // How far the technician got, and what paid for it, is not the repair's to say.
    const task = { ...line, ...keys, status: record?.status, invoiceId: record?.invoiceId }
    if (!record && !line.toDelete) create(world, 'Service_masters', task, by)
    if (record && line.toDelete) remove(world, 'Service_masters', record, by)
    else if (record && line.toEdit) change(world, 'Service_masters', record, task, by)
  }
}

function updateRepair(world: World, order: Service, sent: Repair, by: Caller) {
  const keys = { serviceId: order.id, companyId: order.companyId }
  if (!sent.id) return recordLines(world, create(world, 'ServicePackage', sent, by, keys), sent, by)
  const repair = repairsOf(world, order).find(({ id }) => id === Number(sent.id))
  if (!repair) return
  if (sent.toDelete || sent.toCancel) {
    for (const { line, record } of paired(sent.parts ?? [], partsOf(world, repair), samePart))
      if (record && line.returnToInventory) giveBackLine(world, record, by)
    if (sent.toDelete) remove(world, 'ServicePackage', repair, by)
  } else if (sent.toEdit && order.authorized) {
    if (sent.customerApproval) recordLines(world, repair, sent, by)
    else {
      const { parts = repair.parts, masters = repair.masters } = sent
      change(world, 'ServicePackage', repair, { parts, masters }, by)
    }
  }
}

/** Lines that come without their repair carry nothing but flags. */
function moveParts(world: World, order: Service, parts: PartLine[], by: Caller) {
  // The board also finishes orders that nobody has authorised: all their repairs count, or those approved so far.
  const repairs = repairsOf(world, order)
  const approved = repairs.filter((repair) => repair.customerApproval)
  const done = approved.length || order.authorized ? approved : repairs
  if (parts.some((line) => line.willDiscount))
    for (const repair of done) if (!repair._recorded) recordLines(world, repair, repair, by, false)
  for (const { line, record } of paired(parts, world.having('Service_parts', 'serviceId', order.id), samePart))
    if (record) obey(world, line, record, by)
}

/** Moves the parts of an order as its lines say, and brings its repairs in step with those sent. */
export function updateStock(
  world: World,
  order: Service,
  { parts = [], servicePackages = [] }: { parts?: PartLine[]; servicePackages?: Repair[] },
  by?: Caller,
) {
  if (by) {
    moveParts(world, order, parts, by)
    for (const repair of servicePackages) updateRepair(world, order, repair, by)
    return
  }
  // A visitor confirms what the customer approved; what the repairs hold is the workshop's to say.
  const confirmed = new Set(servicePackages.filter(({ toEdit }) => toEdit).map(({ id }) => Number(id)))
  for (const repair of repairsOf(world, order))
    if (order.authorized && repair.customerApproval && !repair._recorded && confirmed.has(repair.id))
      recordLines(world, repair, repair)
}

/** What follows from writing a repair: once its lines are records, lists that are sent change those. */
export const repairs: Rules<'ServicePackage'> = {
  derived: {
    parts: (repair: StoredRepair, world) =>
      repair._recorded ? shown('Service_parts', partsOf(world, repair), world) : undefined,
    masters: (repair: StoredRepair, world) =>
      repair._recorded ? shown('Service_masters', mastersOf(world, repair), world) : undefined,
  },
  changed: (repair: StoredRepair, _, { world, by, sent }) => {
    if (repair._recorded) recordLines(world, repair, sent, by)
  },
  removed(repair, { world, by }) {
    for (const line of partsOf(world, repair)) remove(world, 'Service_parts', line, by)
    for (const line of mastersOf(world, repair)) remove(world, 'Service_masters', line, by)
  },
}
