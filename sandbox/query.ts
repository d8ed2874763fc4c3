/*
 * Turns a filter into the records it picks and the shape in which they are answered. checkQuery
 * has to run first on a filter from outside, because matches and related look up operators and
 * relations without a guard. list then filters, sorts, cuts out the page and hands each remaining
 * record to view. view adds computed fields and, for included relations, calls related and then
 * list again with the scope, so nested filters follow the same path.
 */
import { relationsOf, type ModelName } from '../api/relations'
import { lowerFirst, relationKey } from './keys'
import { derivedOf } from './rules'
import { Refusal, type Row, type Stored, type World } from './world'

export interface Query {
  where?: Condition
  include?: Include | Include[]
  fields?: Record<string, boolean>
  order?: string
  limit?: number
  skip?: number
}
type Condition = Record<string, unknown>
type Include = string | { relation: string; scope?: Query }

const missing = (value: unknown) => value === null || value === undefined
/**
 * Needs the date and the "T" of a timestamp. A bare "2024-05-01" is no date here and is compared
 * as text by equal.
 */
const isDate = (text: unknown): text is string => typeof text === 'string' && /^\d{4}-\d\d-\d\dT/.test(text)

/**
 * null and undefined equal each other and nothing else. Other plain values are compared as text,
 * so a stored 2010 equals a wanted "2010".
 */
function equal(stored: unknown, wanted: unknown): boolean {
  if (missing(stored) || missing(wanted)) return missing(stored) && missing(wanted)
  // Compares instants, so "2025-06-10T12:00:00Z" equals "2025-06-10T12:00:00.000Z" although the
  // texts differ.
  if (isDate(stored) && isDate(wanted)) return Date.parse(stored) === Date.parse(wanted)
  return typeof stored === 'object'
    ? JSON.stringify(stored) === JSON.stringify(wanted)
    : String(stored) === String(wanted)
}

/** Below 0, 0 or above 0; NaN when the two cannot be compared. */
function compare(stored: unknown, wanted: unknown): number {
  // NaN fails both gt and lt. Without this line null and "" would count as 0, and a record without
  // a year would pass { lt: 2021 }.
  if (missing(stored) || missing(wanted) || stored === '') return NaN
  if (isDate(stored)) return Date.parse(stored) - Date.parse(String(wanted))
  return Number(stored) - Number(wanted)
}

/**
 * Matches the whole text without regard to case, with % for any run of characters. "%-2" splits
 * into "" and "-2": "BBB-2" starts with the first and ends with the second, "AAA-1" does not.
 * Without a % the texts must be the same.
 */
function like(stored: unknown, pattern: unknown): boolean {
  if (missing(stored) || typeof stored === 'object') return false
  const parts = String(pattern).toLowerCase().split('%')
  const text = String(stored).toLowerCase()
  if (parts.length === 1) return text === parts[0]
  const first = parts.shift()!
  const last = parts.pop()!
  if (!text.startsWith(first)) return false
  let at = first.length
  // Taking the earliest place for each middle part leaves the most text for the parts after it, so
  // no backtracking is needed.
  for (const part of parts) {
    const found = text.indexOf(part, at)
    if (found < 0) return false
    at = found + part.length
  }
  // The length check keeps the last part from reusing characters already matched: for "ab%ba" on
  // "aba", at is 2 but the ending would begin at 1, so it fails.
  return text.length - last.length >= at && text.endsWith(last)
}

const operators: Record<string, (stored: unknown, wanted: unknown) => boolean> = {
  eq: equal,
  // A missing value differs from any given one, so { neq: "rojo" } also picks records without a
  // color.
  neq: (stored, wanted) => !equal(stored, wanted),
  gt: (stored, wanted) => compare(stored, wanted) > 0,
  lt: (stored, wanted) => compare(stored, wanted) < 0,
  like,
  // like is false for missing values and objects, so nlike is true for them.
  nlike: (stored, wanted) => !like(stored, wanted),
}

/** A field as the server answers it: some are computed anew each time. */
const value = (world: World, model: ModelName, record: Stored, field: string) =>
  derivedOf(model).get(field)?.(record as Row, world) ?? (record as Row)[field]

const isObject = (value: unknown): value is Condition =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Refuses a condition that is not understood, even where there is no record to try it on. */
export function checkWhere(where: unknown) {
  if (!isObject(where)) throw new Refusal(400, 'A condition is an object')
  for (const [field, wanted] of Object.entries(where)) {
    if (field === 'and' || field === 'or') {
      if (!Array.isArray(wanted)) throw new Refusal(400, `"${field}" takes a list`)
      wanted.forEach(checkWhere)
    } else if (typeof wanted === 'object' && wanted !== null) {
      // hasOwn keeps inherited names such as "toString" from passing as operators. A list with
      // items fails here too, as its first key is "0".
      const unknown = Object.keys(wanted).find((name) => !Object.hasOwn(operators, name))
      if (unknown !== undefined) throw new Refusal(400, `Unknown operator "${unknown}" for "${field}"`)
    }
  }
}

/** Names that screens ask for although nothing stands behind them. */
const empty: Partial<Record<ModelName, string[]>> = { Service_masters: ['servicePart'] }

/**
 * A single include, a list of them or none at all all become one list of relation and scope.
 */
const includesOf = ({ include }: Query) =>
  [include ?? []].flat().map((item) => (typeof item === 'string' ? { relation: item, scope: undefined } : item))

/** Refuses a filter that is not understood, down to its last relation. */
export function checkQuery(model: ModelName, query: unknown) {
  if (!isObject(query)) throw new Refusal(400, 'A filter is an object')
  if (!['string', 'undefined'].includes(typeof query.order)) throw new Refusal(400, 'The order is a text')
  checkWhere(query.where ?? {})
  for (const item of includesOf(query)) {
    if (!isObject(item)) throw new Refusal(400, 'A relation is included by its name')
    const { relation: name, scope } = item
    // view skips the same names, so the answer simply lacks the field.
    if (empty[model]?.includes(name)) continue
    const relation = Object.hasOwn(relationsOf(model), name) && relationsOf(model)[name]
    if (!relation) throw new Refusal(400, `${model} has no relation "${name}"`)
    // The scope is checked against the model at the other end, so a wrong name two relations down
    // is refused even if no record leads there.
    if (scope !== undefined && 'target' in relation) checkQuery(relation.target as ModelName, scope)
  }
}

/**
 * Entries are joined by "and", so an empty condition picks every record. An empty "or" picks none.
 */
export function matches(world: World, model: ModelName, record: Stored, where: Condition = {}): boolean {
  return Object.entries(where).every(([field, wanted]) => {
    if (field === 'and') return (wanted as Condition[]).every((part) => matches(world, model, record, part))
    if (field === 'or') return (wanted as Condition[]).some((part) => matches(world, model, record, part))
    const stored = value(world, model, record, field)
    if (missing(wanted) || typeof wanted !== 'object') return equal(stored, wanted)
    // Several operators on one field must all hold: { gt: 2010, lt: 2021 } picks 2020 but neither
    // end.
    return Object.entries(wanted).every(([name, operand]) => operators[name]!(stored, operand))
  })
}

/** What a list is ordered by: a field, or as "partbrandName" the name of the brand. */
function orderKey(world: World, model: ModelName, record: Stored, field: string): unknown {
  const relation = field.replace(/Name$/, '')
  // Without a belongsTo relation of that name, a field that just happens to end in "Name" is read
  // as it stands.
  const isName = relation !== field && relationsOf(model)[relation]?.kind === 'belongsTo'
  return isName ? related(world, model, record, relation).rows[0]?.name : value(world, model, record, field)
}

/** Answers "field ASC" and "field desc"; what does not know the field keeps the order of the ids. */
function sorted(world: World, model: ModelName, records: Stored[], order = 'id ASC'): Stored[] {
  const [field = 'id', direction = 'asc'] = order.trim().split(/\s+/)
  const sign = direction.toLowerCase() === 'desc' ? -1 : 1
  const rank = (v: unknown) => (missing(v) ? 0 : 1)
  return records
    .map((record) => ({ record, key: orderKey(world, model, record, field) }))
    .sort((a, b) => {
      // Missing keys come first in ascending order and last in descending order. Ties go by
      // ascending id in both directions, which keeps pages stable.
      if (missing(a.key) || missing(b.key)) return sign * (rank(a.key) - rank(b.key)) || a.record.id - b.record.id
      const difference =
        typeof a.key === 'number' && typeof b.key === 'number'
          ? a.key - b.key
          : String(a.key).localeCompare(String(b.key), 'es')
      return sign * difference || a.record.id - b.record.id
    })
    .map(({ record }) => record)
}

/** The records at the other end of a relation, with their model. */
export function related(
  world: World,
  owner: ModelName,
  record: Stored,
  name: string,
): { model: ModelName; rows: Row[] } {
  const row = record as Row
  const relation = relationsOf(owner)[name]!
  const key = relationKey(owner, name, relation)
  if (relation.kind === 'belongsToAny') {
    // The key does not say which model it points to, so the model comes from the record found.
    const found = missing(row[key]) ? undefined : world.anywhere(row[key])
    return found ? { model: found.model, rows: [found.row] } : { model: owner, rows: [] }
  }
  const model = relation.target as ModelName
  const having = (target: ModelName, field: string) => world.having(target, field as never, row.id) as unknown as Row[]
  if (relation.kind === 'belongsTo') {
    const found = world.get(model, row[key]) as Row | undefined
    return { model, rows: found ? [found] : [] }
  }
  if (relation.kind === 'hasManyThrough') {
    const links = having(relation.through as ModelName, `${lowerFirst(owner)}Id`)
    // The set answers a record once even if several links lead to it; ids without a record are
    // dropped below.
    const ids = new Set(links.map((link) => link[`${lowerFirst(model)}Id`]))
    const rows = [...ids].map((id) => world.get(model, id) as Row | undefined)
    return { model, rows: rows.filter((found) => found !== undefined) }
  }
  // With a type field, rows whose type names another model than the owner are left out, whatever
  // the case of the letters.
  const type = relation.kind === 'hasMany' ? relation.type : undefined
  const rows = having(model, key).filter((found) => !type || String(found[type]).toLowerCase() === owner.toLowerCase())
  return { model, rows }
}

/** A record as it is answered. */
export function view(world: World, model: ModelName, record: Stored, query: Query = {}): Record<string, unknown> {
  const row = record as Row
  const { fields } = query
  const answer: Record<string, unknown> = {}
  const kept = Object.entries(fields ?? {})
  // One true turns the fields into the complete list: { plates: true } answers plates alone, while
  // { color: false } answers all but color. Names that start with "_" are held back either way.
  const only = kept.some(([, keep]) => keep)
  const wanted = (field: string) => !field.startsWith('_') && (only ? fields![field] : fields?.[field] !== false)
  for (const [field, stored] of Object.entries(row))
    if (wanted(field)) answer[field] = typeof stored === 'object' ? structuredClone(stored) : stored
  // Runs after the stored fields so that a computed value replaces a stored one; undefined leaves
  // the stored one standing.
  for (const [field, derive] of derivedOf(model)) {
    const computed = wanted(field) ? derive(row, world) : undefined
    if (computed !== undefined) answer[field] = computed
  }
  for (const { relation: name, scope } of includesOf(query)) {
    if (empty[model]?.includes(name)) continue
    const { model: target, rows } = related(world, model, row, name)
    const kind = relationsOf(model)[name]!.kind
    const records = list(world, target, rows, scope)
    // A relation to many answers an empty list when nothing is found, one to a single record
    // leaves its field out. Included relations are not subject to fields.
    if (kind === 'hasMany' || kind === 'hasManyThrough') answer[name] = records
    else if (records[0]) answer[name] = records[0]
  }
  return answer
}

/** The records that a filter picks, in its order, as they are answered. */
export function list(world: World, model: ModelName, records: Stored[], query: Query = {}) {
  // Filtering and sorting use the records themselves, so where and order may name fields that the
  // answer leaves out.
  const found = sorted(
    world,
    model,
    records.filter((record) => matches(world, model, record, query.where)),
    query.order,
  )
  const start = Number(query.skip) || 0
  // A limit of 0 counts as none. With skip 5 and limit 10 the slice runs from 5 up to, but not
  // including, 15.
  const end = query.limit ? start + Number(query.limit) : undefined
  return found.slice(start, end).map((row) => view(world, model, row, query))
}
