import { relationsOf, type ModelName } from '../api/relations'
import { mayUse, reach } from './access'
import { lowerFirst, relationKey } from './keys'
import { checkQuery, checkWhere, list, matches, related, view, type Query } from './query'
import { change, create, remove } from './records'
import type { Caller } from './rules'
import { need, Refusal, type Stored, type World } from './world'

export interface Request {
  world: World
  /** Missing for visitors. */
  by?: Caller
  method: string
  query: Record<string, string | string[]>
  body: unknown
}

function parse(text: unknown): unknown {
  if (typeof text !== 'string' || !text) return text
  try {
    return JSON.parse(text)
  } catch {
    throw new Refusal(400, 'A filter is not JSON')
  }
}
function filterOf({ query }: Request, model: ModelName): Query {
  const filter = parse(query.filter) || {}
  checkQuery(model, filter)
  return filter
}
function whereOf({ query }: Request): Query['where'] {
  const where = parse(query.where) || {}
  checkWhere(where)
  return where as Query['where']
}
export const asObject = (body: unknown) => (typeof body === 'object' && body !== null ? body : {})

const noOperation = () => new Refusal(404, 'No such operation')

/** A record as it is answered to whoever has written it. */
const written = (world: World, model: ModelName, record: Stored) =>
  // The calendar shows a new appointment at once, with its customer and vehicle.
  view(world, model, record, model === 'Appointment' ? { include: ['customer', 'vehicle'] } : {})

/** Creates what was sent, one record or a list. */
function onNew({ world, body }: Request, model: ModelName, add: (item: object) => Stored) {
  const answer = (item: unknown) => written(world, model, add(asObject(item)))
  return Array.isArray(body) ? body.map(answer) : answer(body)
}

/** Reads, changes or deletes one record. */
function onRecord(request: Request, model: ModelName, record: Stored, changing: 'PATCH' | 'PUT') {
  const { world, by, method, body } = request
  if (method === 'GET') return view(world, model, record, filterOf(request, model))
  if (method === changing) {
    const changed = written(world, model, change(world, model, record as never, asObject(body), by))
    // An order tells little beside what was sent.
    const told = ['id', 'customerId', 'price', 'no_order', ...Object.keys(asObject(body))]
    return model === 'Service' ? Object.fromEntries(told.map((field) => [field, changed[field]])) : changed
  }
  if (method !== 'DELETE') throw noOperation()
  remove(world, model, record as never, by)
  return { count: 1 }
}

/** The operations on a model itself: "/Vehicles", "/Vehicles/findOne", "/Vehicles/7". */
export function onModel(request: Request, model: ModelName, part?: string): unknown {
  const { world, by, method, body } = request
  const mine = () => world.all(model).filter((record) => !by || mayUse(by, model, record))
  const add = (item: object) => create(world, model, item, by)
  if (!part) {
    if (method === 'GET') return list(world, model, mine(), filterOf(request, model))
    if (method === 'POST') return onNew(request, model, add)
    throw noOperation()
  }
  if (method === 'GET' && part === 'findOne')
    return need(list(world, model, mine(), { ...filterOf(request, model), limit: 1 })[0])
  if (method === 'POST' && part === 'upsertWithWhere') {
    const where = whereOf(request)
    const found = mine().find((record) => matches(world, model, record, where))
    return written(world, model, found ? change(world, model, found, asObject(body), by) : add(asObject(body)))
  }
  return onRecord(request, model, reach(request, model, part), 'PATCH')
}

/** The operations on the other end of a relation: "/Customers/3/vehicles", "/Customers/3/vehicles/7". */
export function onRelation(request: Request, owner: ModelName, id: string, path: string, fk?: string): unknown {
  const { world, by, method } = request
  const relations = relationsOf(owner)
  const name = need(
    Object.keys(relations).find((one) => one.toLowerCase() === path.toLowerCase()),
    'relation',
  )
  const relation = relations[name]!
  const record = reach(request, owner, id)
  if (world.get('Company', record.id)?.role === 1) throw new Refusal(404, 'A staff user owns no records')
  const { model, rows } = related(world, owner, record, name)

  const key = relationKey(owner, name, relation)
  const add = (item: object): Stored => {
    if (relation.kind !== 'hasManyThrough') return create(world, model, item, by, { [key]: record.id })
    const made: Stored = create(world, model, item, by, owner === 'Company' ? { [key]: record.id } : {})
    const link = { [key]: record.id, [`${lowerFirst(model)}Id`]: made.id }
    create(world, relation.through as ModelName, link, by)
    return made
  }

  if (relation.kind === 'hasMany' || relation.kind === 'hasManyThrough') {
    if (fk === undefined) {
      if (method === 'GET') return list(world, model, rows, filterOf(request, model))
      if (method === 'POST') return onNew(request, model, add)
      throw new Refusal(400, 'One record at a time')
    }
    if (method === 'GET' && fk === 'count') {
      const where = whereOf(request)
      return { count: rows.filter((found) => matches(world, model, found, where)).length }
    }
    // A branch edits vehicles that the main account made, so an account reaches its whole group by id.
    const found = owner === 'Company' ? reach(request, model, fk) : need(rows.find((one) => one.id === Number(fk)))
    return onRecord(request, model, found, 'PUT')
  }
  if (relation.kind === 'hasOne' && method === 'POST') return onNew(request, model, add)
  if (relation.kind !== 'hasOne' && method !== 'GET') throw noOperation()
  return onRecord(request, model, need(rows[0]), 'PUT')
}
