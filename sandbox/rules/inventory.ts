import type { RecordOf } from '../../api/resource'
import { create } from '../records'
import type { World } from '../world'
import type { Caller, RuleTable, Write } from './index'
import { moveStock } from './stock'

type Part = RecordOf<'Part'>
/** Kept by the server alone: the entry is in the part's stock. */
type Entry = RecordOf<'Stockentry'> & { _entered?: boolean }

/** A purchase reaches the shelf once, and with it the part's average cost. */
function enter(world: World, entry: Entry, by?: Caller) {
  const part = world.get('Part', entry.partId)
  if (!part || entry.isInTransit === true || entry._entered) return
  world.set('Stockentry', entry, { _entered: true } as Partial<Entry>)
  const quantity = Number(entry.quantity)
  const before = Math.max(0, Number(part.stock ?? 0))
  const worth = before * Number(part.averageCost ?? 0) + quantity * Number(entry.purchasePrice ?? 0)
  if (before + quantity > 0) world.set('Part', part, { averageCost: worth / (before + quantity) })
  const document = world.get('Invoice', entry.invoiceId)
  moveStock(world, { part, quantity, movementType: 4, document, cost: Number(entry.purchasePrice ?? 0), by })
}

/** The brand or provider of that name, made if it is new. */
function named(model: 'Partbrand' | 'Provider', name: unknown, companyId: number, { world, by }: Write) {
  if (typeof name !== 'string' || !name.trim()) return undefined
  const same = (one: { name?: string; deleted?: boolean }) =>
    !one.deleted && one.name?.toLowerCase() === name.trim().toLowerCase()
  const found = world.having(model, 'companyId', companyId).find(same)
  return (found ?? create(world, model, { name: name.trim() }, by, { companyId })).id
}

/** What a part's form asks for beside its fields. */
function obey(part: Part, write: Write) {
  const { world, by, sent } = write
  const partbrandId = named('Partbrand', sent.brandString, part.companyId, write)
  const providerId = named('Provider', sent.providerString, part.companyId, write)
  if (partbrandId) world.set('Part', part, { partbrandId })
  if (providerId) world.set('Part', part, { providerId })
  if (!sent.toMainCatalog) return
  const account = world.get('Company', part.companyId)
  const companyId = account?.masterCompanyId ?? part.companyId
  const known = world.having('DefaultPart', 'companyId', companyId).some((one) => !one.deleted && one.sku === part.sku)
  if (part.sku && known) return
  // The catalogue names brand and provider, which each account of the group has records of its own for.
  const { stock: _, averageCost: __, partbrandId: brandId, providerId: sellerId, ...fields } = part
  const names = { brand: world.get('Partbrand', brandId)?.name, provider: world.get('Provider', sellerId)?.name }
  create(world, 'DefaultPart', { ...fields, ...names }, by, { companyId })
}

/** A form or a count that sets the stock leaves the difference in the kardex. */
export function adjustStock(world: World, part: Part, stock: number, by?: Caller) {
  const difference = stock - Number(part.stock ?? 0)
  moveStock(world, { part, quantity: Math.abs(difference), movementType: difference > 0 ? 7 : 8, by })
}

export const inventory: RuleTable = {
  Part: {
    own: ['averageCost'],
    defaults: ({ cost = 0 }) => ({ stock: 0, averageCost: Number(cost) }),
    check(fields, part, { sent }) {
      if (fields.stock === undefined) return
      fields.stock = Number(fields.stock) || 0
      // The movement itself brings the part to the new stock.
      if (sent.updateKardex) fields.stock = Number(part?.stock ?? 0)
    },
    created(part, write) {
      if (write.sent.updateKardex) adjustStock(write.world, part, Number(write.sent.stock) || 0, write.by)
      obey(part, write)
    },
    changed(part, _, write) {
      if (write.sent.updateKardex && write.sent.stock !== undefined)
        adjustStock(write.world, part, Number(write.sent.stock) || 0, write.by)
      obey(part, write)
    },
  },
  Stockentry: {
    created: (entry, { world, by }) => enter(world, entry, by),
    changed: (entry, _, { world, by }) => enter(world, entry, by),
  },
  Transfer: {
    own: ['saleId', 'invoiceId'],
    defaults: (_, { world }) => ({ status: 0, date: world.now().toISOString() }),
  },
  Order: { defaults: () => ({ status: 0 }) },
  CreditMemo: { defaults: (_, { world }) => ({ date: world.now().toISOString() }) },
}
