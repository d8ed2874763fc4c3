import { relationsOf, type ModelName } from '../api/relations'
import type { RecordOf } from '../api/resource'
import { keys } from './keys'
import { rulesOf, type Caller, type Write } from './rules'
import { Refusal, type Row, type World } from './world'

/** Obeyed by the rules, never stored. */
const instructions = new Set(
  (
    'updateKardex toMainCatalog brandString providerString updateStatusTime doNotPerformAfterSave sendPush ' +
    'calculateKyc packsAprroved packsRejected card toEdit toDelete toCancel willDiscount returnToInventory ' +
    'returnToIventroy isNewPackage isNewBudgetPart password newPasswordConfirmation passwordConfirmation'
  ).split(' '),
)
const codes = new Set(
  'status orderType paymentMethod companyType vehicleType vehicleSubtype credit workshopReceiveId'.split(' '),
)
/** Their lists leave out what is marked as deleted, so each says from the start that it is not. Others know no such mark. */
const marked = new Set(
  (
    'Company Tnvrole Zone Employee Customer Vehicle Appointment Service PromissoryNote CreditMemo Expense ExpensesFamily ' +
    'Bank Invoice Part PartFamily DefaultPart Master Package PosCashier'
  ).split(' '),
)
/** Dated by their sender; everything else is dated by the server. */
const dated = new Set<ModelName>(['Expense', 'Budget'])

const withoutInstructions = (line: object) =>
  Object.fromEntries(Object.entries(line).filter(([key]) => !instructions.has(key)))

/** Relation keys and codes are numbers, however a form wrote them. */
function number(field: string, value: unknown): unknown {
  if (typeof value !== 'string' || !(codes.has(field) || keys.has(field))) return value
  if (value === '') return null
  return /^-?\d+$/.test(value) ? Number(value) : value
}

/** A price that is none would spoil every sum it goes into, for good. */
function checkMoney(fields: Record<string, unknown>) {
  for (const field of ['amount', 'price', 'cost', 'total'] as const) {
    const value = fields[field]
    if (value === undefined || (field !== 'amount' && (value === null || value === ''))) continue
    if (value === null || value === '' || !Number.isFinite(Number(value)))
      throw new Refusal(400, `"${field}" is not a number`)
    if (field === 'amount' && Number(value) < 0) throw new Refusal(400, 'An amount is not negative')
  }
}

/** The part of a body that may be stored. A login writes for its own group alone. */
function storable(model: ModelName, body: object, by?: Caller): Record<string, unknown> {
  const relations = relationsOf(model)
  const own = new Set(rulesOf(model).flatMap((rules) => (rules.own ?? []) as string[]))
  const fields: Record<string, unknown> = {}
  for (const [key, value] of Object.entries(body)) {
    if (key === 'id' || key.startsWith('_') || instructions.has(key) || own.has(key)) continue
    if (Object.hasOwn(relations, key) || (model === 'Service' && key === 'budget')) continue
    const lines = Array.isArray(value) && ['parts', 'masters'].includes(key)
    fields[key] = lines ? value.map(withoutInstructions) : number(key, value)
  }
  checkMoney(fields)
  if (by && fields.companyId && !by.group.has(fields.companyId as number))
    throw new Refusal(403, 'This account belongs to another group')
  return fields
}

// The rules of a model take its records; here any model passes through.
const loose = (value: unknown) => value as never

/** A new record with its defaults and all that follows from it. */
export function create<M extends ModelName>(
  world: World,
  model: M,
  sent: object,
  by?: Caller,
  set: Partial<RecordOf<M>> = {},
): RecordOf<M> {
  const write: Write = { world, by, sent: sent as Write['sent'] }
  const fields = { ...storable(model, sent, by), ...set } as Record<string, unknown>
  const stamp = model === 'Company' ? 'created' : 'createdAt'
  if (!dated.has(model) || !fields[stamp]) fields[stamp] = world.now().toISOString()
  if (marked.has(model)) fields.deleted ??= false
  for (const rules of rulesOf(model)) {
    const defaults = (rules.defaults?.(loose(fields), write) ?? {}) as Record<string, unknown>
    for (const [key, value] of Object.entries(defaults)) fields[key] ??= value
  }
  for (const rules of rulesOf(model)) rules.check?.(loose(fields), undefined, write)
  const record = world.insert(model, fields as Partial<RecordOf<M>>)
  for (const rules of rulesOf(model)) rules.created?.(loose(record), write)
  return record
}

/** Changes the fields sent, and all that follows from it. */
export function change<M extends ModelName>(
  world: World,
  model: M,
  record: RecordOf<M>,
  sent: object,
  by?: Caller,
): RecordOf<M> {
  const write: Write = { world, by, sent: sent as Write['sent'] }
  const fields = storable(model, sent, by)
  delete fields.createdAt
  if (dated.has(model) && 'createdAt' in sent) fields.createdAt = sent.createdAt
  const before = structuredClone(record)
  for (const rules of rulesOf(model)) rules.check?.(loose(fields), loose(record), write)
  world.set(model, record, fields as Partial<RecordOf<M>>)
  for (const rules of rulesOf(model)) rules.changed?.(loose(record), loose(before), write)
  return record
}

export function remove<M extends ModelName>(world: World, model: M, record: RecordOf<M>, by?: Caller) {
  for (const rules of rulesOf(model)) rules.removed?.(loose(record), { world, by, sent: {} })
  world.delete(model, (record as unknown as Row).id)
}
