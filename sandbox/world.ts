import { randomUUID } from 'node:crypto'
import type { ModelName } from '../api/relations'
import type { RecordOf } from '../api/resource'

/** A stored record of whatever model. */
export interface Stored {
  id: number
}
/** The same, for code that reads its fields by name. Those that begin with "_" never leave the server. */
export type Row = Record<string, unknown> & Stored

export interface Message {
  kind: 'reset' | 'service' | 'budget' | 'survey' | 'appointment' | 'push'
  to?: string
  channels?: string[]
  link?: string
  message?: string
  at: string
}

/** An answer that a test has ordered for a coming call, or only its delay in milliseconds. */
export interface Ordered {
  method: string
  path: string
  status?: number
  body?: unknown
  delay?: number
  times?: number
}

/** Counts the changes of the demo workshops: data kept on a disk may be older. */
export const DEMO = 2

/** What outlives a restart. */
export interface Saved {
  demo?: number
  rows: Partial<Record<ModelName, Row[]>>
  lastId: number
  /** Access token → account. */
  tokens: Record<string, number>
  /** Token of a password link → account of the workshop or of the customer app. */
  links: Record<string, number>
  /** Account → its password, scrambled. */
  passwords: Record<number, string>
  outbox: Message[]
  /** Names that tests use instead of ids. */
  accounts: Record<string, number>
  records: Record<string, number>
}

/** An answer that is an error. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    message: string,
  ) {
    super(message)
  }
}

/** What was found; nothing at all is an error. */
export function need<T>(found: T | undefined, what = 'record'): T {
  if (found === undefined) throw new Refusal(404, `No such ${what}`)
  return found
}

function file(row: Row, key: string, index: Map<unknown, Row[]>) {
  const rows = index.get(row[key])
  if (rows) rows.push(row)
  else index.set(row[key], [row])
}

/** Everything the server knows: records, logins, the clock and what it has sent. */
export class World {
  #rows = new Map<ModelName, Map<number, Row>>()
  /** By model and field: the records that hold each value there. Made when first asked for. */
  #indexes = new Map<ModelName, Map<string, Map<unknown, Row[]>>>()
  #lastId = 0
  #offset = 0
  #moment: number | undefined
  tokens: Saved['tokens'] = {}
  links: Saved['links'] = {}
  passwords: Saved['passwords'] = {}
  outbox: Message[] = []
  accounts: Saved['accounts'] = {}
  records: Saved['records'] = {}
  ordered: Ordered[] = []
  /** Which demo workshops these began as. */
  demo = 1
  /** The last day that has begun here. */
  day = 0

  /** Told of every change, to store it. */
  onChange: () => void = () => {}
  /** Sends a realtime event. */
  emit: (topic: string, payload: unknown) => void = () => {}

  now(): Date {
    return new Date(this.#moment ?? Date.now() + this.#offset)
  }
  /** The clock stands at `date` and runs on from there. */
  setNow(date: Date) {
    this.#offset = +date - Date.now()
  }
  /** Lets something happen at another moment: the demo data has a past. */
  at<T>(date: Date, happen: () => T): T {
    const before = this.#moment
    this.#moment = +date
    try {
      return happen()
    } finally {
      this.#moment = before
    }
  }

  #table(model: ModelName) {
    let table = this.#rows.get(model)
    if (!table) this.#rows.set(model, (table = new Map()))
    return table
  }
  all<M extends ModelName>(model: M): RecordOf<M>[] {
    return [...this.#table(model).values()] as unknown as RecordOf<M>[]
  }
  get<M extends ModelName>(model: M, id: unknown): RecordOf<M> | undefined {
    return this.#table(model).get(Number(id)) as RecordOf<M> | undefined
  }
  /** The record with this id, whatever its model. */
  anywhere(id: unknown): { model: ModelName; row: Row } | undefined {
    for (const [model, table] of this.#rows) {
      const row = table.get(Number(id))
      if (row) return { model, row }
    }
  }
  /** The records that hold `value` in the field `key`, oldest first. */
  having<M extends ModelName>(model: M, key: string & keyof RecordOf<M>, value: unknown): RecordOf<M>[] {
    let indexes = this.#indexes.get(model)
    if (!indexes) this.#indexes.set(model, (indexes = new Map()))
    let index = indexes.get(key)
    if (!index) {
      indexes.set(key, (index = new Map()))
      for (const row of this.#table(model).values()) file(row, key, index)
    }
    return [...(index.get(value) ?? [])] as unknown as RecordOf<M>[]
  }

  /** Stores a record as it is, with the next id. */
  insert<M extends ModelName>(model: M, fields: Partial<RecordOf<M>>): RecordOf<M> {
    const row = { ...fields, id: ++this.#lastId } as Row
    this.#table(model).set(row.id, row)
    for (const [key, index] of this.#indexes.get(model) ?? []) file(row, key, index)
    this.onChange()
    return row as unknown as RecordOf<M>
  }
  /** Writes fields as they are, past every rule; `undefined` takes a field away. */
  set<M extends ModelName>(model: M, record: RecordOf<M>, fields: Partial<RecordOf<M>>) {
    const row = record as unknown as Row
    for (const [key, value] of Object.entries(fields)) {
      if (row[key] !== value) this.#indexes.get(model)?.delete(key)
      if (value === undefined) delete row[key]
      else row[key] = value
    }
    this.onChange()
  }
  delete(model: ModelName, id: number) {
    this.#table(model).delete(id)
    this.#indexes.delete(model)
    this.onChange()
  }

  newToken(account: number): string {
    const token = randomUUID().replaceAll('-', '')
    this.tokens[token] = account
    this.onChange()
    return token
  }

  toJSON(): Saved {
    const rows = Object.fromEntries([...this.#rows].map(([model, table]) => [model, [...table.values()]]))
    const { tokens, links, passwords, outbox, accounts, records } = this
    return { demo: this.demo, rows, lastId: this.#lastId, tokens, links, passwords, outbox, accounts, records }
  }
  load(saved: Saved) {
    const { rows, lastId, demo = 1, ...rest } = saved
    this.demo = demo
    this.#rows = new Map(
      Object.entries(rows).map(([model, list]) => [model as ModelName, new Map(list.map((row) => [row.id, row]))]),
    )
    this.#indexes.clear()
    this.#lastId = lastId
    Object.assign(this, rest)
    this.onChange()
  }
  clear() {
    const empty = { tokens: {}, links: {}, passwords: {}, outbox: [], accounts: {}, records: {} }
    this.load({ demo: DEMO, rows: {}, lastId: this.#lastId, ...empty })
    this.ordered = []
    this.day = 0
  }
}
