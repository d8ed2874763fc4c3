import { shallowReactive } from 'vue'
import { refuse, send, type Method, type Query } from './http'
import { models, relationsOf, type ModelName, type RelationsOf } from './relations'
import { TokenStore } from './session'

/** The type of each model's records: the files of models/ add theirs. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Models {}
export type RecordOf<M> = M extends keyof Models ? Models[M] : never

/** A date comes as text and may be sent as a date. */
export type Moment = string | Date
export type Id = number | string

type Single = 'belongsTo' | 'hasOne'
/** The records that a read may bring along, as optional fields. */
export type Related<M extends ModelName> = {
  -readonly [
    R in keyof RelationsOf<M> as RelationsOf<M>[R] extends { kind: 'belongsToAny' } ? never : R
  ]?: RelationsOf<M>[R] extends { kind: infer K; target: infer T }
    ? K extends Single
      ? RecordOf<T>
      : RecordOf<T>[]
    : never
}

type Value<V> = V | null | (V extends Moment ? Date : never)
type Condition<V> =
  | Value<V>
  | { eq: Value<V> }
  | { neq: Value<V> }
  | { gt: Value<V> }
  | { lt: Value<V> }
  | { like: string }
  | { nlike: string }
export type Where<T> = {
  [K in keyof T]?: Condition<NonNullable<T[K]>> | (T[K] extends number | undefined | null ? string : never)
} & {
  and?: Where<T>[]
  or?: Where<T>[]
}

type Element<V> = NonNullable<V> extends (infer E)[] ? E : NonNullable<V>
type Name<T> = keyof T & string
/** The fields that other records come in; a plain one brings nothing. */
type Brought<T> = { [K in Name<T>]-?: 'id' extends keyof Element<T[K]> ? K : never }[Name<T>]
type Scoped<T> = { [K in Brought<T>]: { relation: K; scope?: Filter<Element<T[K]>> } }[Brought<T>]
type Include<T> = Brought<T> | Scoped<T>
/** By a field, or as "partbrandName" by the name of what another one names. */
type Order<T> = `${Name<T> | `${Brought<T>}Name`}${'' | ` ${'ASC' | 'DESC' | 'asc' | 'desc'}`}`

export interface Filter<T> {
  where?: Where<T>
  include?: Include<T> | Include<T>[]
  fields?: { [K in keyof T]?: boolean }
  order?: Order<T>
  limit?: number
  skip?: number
}

/** An answer on its way. `result` is its list or record, empty now and filled in place when the answer comes. */
export interface Call<T> extends Promise<T> {
  readonly result: T
}

type Changes<T> = { [K in keyof T]?: T[K] | null }
type Owner = { id?: Id | null }
type Reading<T> = Owner & { filter?: Filter<T> }
type Named = Owner & { fk: Id | null | undefined }
export type Count = { count: number }

export interface BelongsTo<T> {
  (params?: Reading<T>): Call<T>
}
export interface HasOne<T> extends BelongsTo<T> {
  create(record: Changes<T>): Promise<T>
  create(params: Owner, record: Changes<T>): Promise<T>
  update(changes: Changes<T>): Promise<T>
  update(params: Owner, changes: Changes<T>): Promise<T>
}
export interface HasMany<T> {
  (params?: Reading<T>): Call<T[]>
  count(params?: Owner & { where?: Where<T> }): Promise<Count>
  findById(params: Named & { filter?: Filter<T> }): Call<T>
  create(record: Changes<T>): Promise<T>
  create(params: Owner, record: Changes<T>): Promise<T>
  createMany(records: Changes<T>[]): Promise<T[]>
  createMany(params: Owner, records: Changes<T>[]): Promise<T[]>
  updateById(params: Named, changes: Changes<T>): Promise<T>
  destroyById(params: Named): Promise<Count>
}

/** The operations that every model has. */
export interface Standard<T> {
  find(params?: { filter?: Filter<T> }): Call<T[]>
  findOne(params: { filter?: Filter<T> }): Call<T>
  findById(params: { id: Id; filter?: Filter<T> }): Call<T>
  create(record: Changes<T>): Promise<T>
  createMany(records: Changes<T>[]): Promise<T[]>
  upsertWithWhere(params: { where: Where<T> }, record: Changes<T>): Promise<T>
  updateAttributes(params: { id: Id | null | undefined }, changes: Changes<T>): Promise<T>
  destroyById(params: { id: Id | null | undefined }): Promise<Count>
}

/** An operation of a model beyond the standard ones. `In` and `Out` exist for the types only. */
export interface Remote<In = unknown, Out = unknown> {
  method: 'GET' | 'POST'
  path: string
  in?: In
  out?: Out
}
// Without NoInfer an operation that names no types would take anything.
export const post = <In = void, Out = unknown>(path: string): Remote<NoInfer<In>, NoInfer<Out>> => ({
  method: 'POST',
  path,
})
export const get = <In = void, Out = unknown>(path: string): Remote<NoInfer<In>, NoInfer<Out>> => ({
  method: 'GET',
  path,
})

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- only `any` lets each operation keep its own types
type Remotes = Record<string, Remote<any, any>>
/** Called with the body alone, or with the parameters of the address first. */
interface Operation<In, Out> {
  (body: In): Promise<Out>
  (params: Query, body: Omit<In, 'id'>): Promise<Out>
}
type Accessor<R> = R extends { kind: infer K; target: infer T }
  ? K extends 'belongsTo'
    ? BelongsTo<RecordOf<T>>
    : K extends 'hasOne'
      ? HasOne<RecordOf<T>>
      : HasMany<RecordOf<T>>
  : never
type Accessors<M extends ModelName> = {
  [R in keyof RelationsOf<M> as RelationsOf<M>[R] extends { kind: 'belongsToAny' } ? never : R]: Accessor<
    RelationsOf<M>[R]
  >
}
export type Resource<M extends ModelName, O extends Remotes> = Standard<RecordOf<M>> &
  Accessors<M> & { [K in keyof O]: O[K] extends Remote<infer In, infer Out> ? Operation<In, Out> : never }

/** The remote operations declared so far, by model: the sandbox answers under the same addresses. */
export const remotes: Partial<Record<ModelName, Record<string, Remote>>> = {}

type Params = Record<string, unknown>

function hasUndefined(value: unknown): boolean {
  if (value === undefined) return true
  if (value === null || typeof value !== 'object' || value instanceof Date) return false
  return Object.values(value).some(hasUndefined)
}

interface Scope {
  where?: object
  include?: unknown
}
/** JSON drops undefined, and a dropped condition would match every record. */
function lacksValue({ where, include }: Scope): boolean {
  const scopes = [include].flat().flatMap((item) => (item as { scope?: Scope } | undefined)?.scope ?? [])
  return hasUndefined(where ?? {}) || scopes.some(lacksValue)
}

interface Template {
  method: Method
  path: string
  params: Params
  body?: unknown
}

async function request<T>({ method, path, params, body }: Template): Promise<T> {
  const query = { ...params }
  const filled = path.replace(/\/:(\w+)/g, (_, name: string) => {
    const value = query[name]
    delete query[name]
    if (value !== undefined && value !== null && value !== '') return `/${encodeURIComponent(String(value))}`
    // Without its id a change would reach every record of the relation, and a read would bring them all.
    if (method !== 'GET' || name === 'fk') throw refuse(400, `${method} ${path} needs "${name}"`)
    return ''
  })
  if (lacksValue({ where: query.where as object }) || lacksValue((query.filter ?? {}) as Scope))
    throw refuse(400, `${path}: a condition has no value`)
  return send<T>({ method, path: filled, query, body })
}

/** Included records stay on the device: the server keeps them under their own models. */
function ownFields(name: ModelName, body: unknown): unknown {
  if (Array.isArray(body)) return body.map((item) => ownFields(name, item))
  const relations = relationsOf(name)
  return Object.fromEntries(Object.entries(body as object).filter(([key]) => !Object.hasOwn(relations, key)))
}

function reading<T extends object>(path: string, params: Params, empty: T): Call<T> {
  const result = shallowReactive(empty) as T
  const answer = request<T>({ method: 'GET', path, params }).then((data) => {
    if (Array.isArray(result)) result.splice(0, Infinity, ...(data as unknown[]))
    else Object.assign(result, data)
    return data
  })
  // Whoever keeps only the result never hears of a failure: it just stays empty.
  answer.catch(() => undefined)
  return Object.assign(answer, { result })
}

/** One object is the body; of two the first holds the parameters. */
const parted = (args: unknown[]) =>
  args.length > 1 ? { params: args[0] as Params, body: args[1] } : { params: {}, body: args[0] }

function accessor(owner: ModelName, name: string) {
  const relation = relationsOf(owner)[name]!
  const path = `${models[owner].path}/:id/${name}`
  const target = 'target' in relation ? (relation.target as ModelName) : owner
  const own = (params: Params = {}): Params =>
    owner === 'Company' && (params.id === undefined || params.id === null)
      ? { ...params, id: TokenStore.dataAccount ?? TokenStore.currentUserId }
      : params
  const write =
    (method: Method, suffix = '') =>
    (...args: unknown[]) => {
      const { params, body } = parted(args)
      return request({ method, path: path + suffix, params: own(params), body: ownFields(target, body) })
    }
  const many = relation.kind === 'hasMany' || relation.kind === 'hasManyThrough'
  const read = (params?: Params) => reading(path, own(params), many ? [] : {})
  if (relation.kind === 'belongsTo') return read
  if (relation.kind === 'hasOne') return Object.assign(read, { create: write('POST'), update: write('PUT') })
  return Object.assign(read, {
    count: (params?: Params) => request({ method: 'GET', path: `${path}/count`, params: own(params) }),
    findById: (params: Params) => reading(`${path}/:fk`, own(params), {}),
    create: write('POST'),
    createMany: write('POST'),
    updateById: write('PUT', '/:fk'),
    destroyById: (params: Params) => request({ method: 'DELETE', path: `${path}/:fk`, params: own(params) }),
  })
}

function standard(name: ModelName) {
  const { path } = models[name]
  const write =
    (method: Method, suffix = '') =>
    (...args: unknown[]) => {
      const { params, body } = parted(args)
      return request({ method, path: path + suffix, params, body: ownFields(name, body) })
    }
  return {
    find: (params: Params = {}) => reading(path, params, []),
    findOne: (params: Params) => reading(`${path}/findOne`, params, {}),
    findById: (params: Params) => reading(`${path}/:id`, params, {}),
    create: write('POST'),
    createMany: write('POST'),
    upsertWithWhere: write('POST', '/upsertWithWhere'),
    updateAttributes: write('PATCH', '/:id'),
    destroyById: (params: Params) => request({ method: 'DELETE', path: `${path}/:id`, params }),
  }
}

function remote(name: ModelName, { method, path }: Remote) {
  const full = models[name].path + path
  return (...args: unknown[]) => {
    if (method === 'GET') return request({ method, path: full, params: (args[0] ?? {}) as Params })
    const { params, body } = parted(args)
    const id = (body as { id?: Id } | undefined)?.id
    return request({ method, path: full, params: id === undefined ? params : { id, ...params }, body })
  }
}

/** Builds the resource of a model: standard operations, relations and the remote operations given. */
export function ResourceFactory<M extends ModelName>(name: M) {
  return <const O extends Remotes>(declared: O): Resource<M, O> => {
    remotes[name] = declared
    const relations = Object.keys(relationsOf(name)).map((relation) => [relation, accessor(name, relation)])
    const operations = Object.entries(declared).map(([key, operation]) => [key, remote(name, operation)])
    return { ...standard(name), ...Object.fromEntries([...relations, ...operations]) } as Resource<M, O>
  }
}
