import { addDays, set, subDays } from 'date-fns'
import type { ModelName } from '../../api/relations'
import type { RecordOf } from '../../api/resource'
import { groupOf } from '../access'
import type { Files } from '../files'
import { operations } from '../operations'
import { change, create } from '../records'
import type { Caller } from '../rules'
import type { World } from '../world'

const clock = (time: string) => {
  const [hours = 0, minutes = 0] = time.split(':').map(Number)
  return { hours, minutes, seconds: 0, milliseconds: 0 }
}

const earlier = (a: Date, b: Date) => (a < b ? a : b)

/** So many days ago at that time. What happens today has happened by now. */
export const ago = (now: Date, days: number, time = '10:00') => earlier(set(subDays(now, days), clock(time)), now)

/** Makes something of every entry, found again by its key. */
export const mapValues = <K extends string, T, R>(entries: Record<K, T>, make: (entry: T, key: K) => R) =>
  Object.fromEntries(Object.entries<T>(entries).map(([key, entry]) => [key, make(entry, key as K)])) as Record<K, R>

/**
 * What happened in the workshops. It may be told in any order and then takes place in that of time, so that numbers,
 * stock and balances follow one another.
 */
export class Diary {
  #entries: { days: number; time: string; happen: () => void }[] = []

  /** The day of the seed, whatever day it is in the story. */
  readonly today: Date

  constructor(
    readonly world: World,
    readonly files: Files,
  ) {
    this.today = world.now()
  }

  write(days: number, time: string, happen: () => void) {
    this.#entries.push({ days, time, happen })
  }
  play() {
    this.#entries.sort((a, b) => b.days - a.days || a.time.localeCompare(b.time))
    for (const { days, time, happen } of this.#entries) this.world.at(ago(this.today, days, time), happen)
  }
}

/** What is sent travels as JSON: dates become texts, and no two records share an object. */
const sent = <T extends object>(body: T): T => JSON.parse(JSON.stringify(body)) as T

/** Writes records the way the owner of an account would: they are its own, and all rules run. */
export function booksOf(diary: Diary, name: string) {
  const { world, files } = diary
  const account = world.get('Company', world.accounts[name])!
  const by: Caller = { token: '', account, dataAccount: account.id, group: groupOf(world, account) }
  return {
    world,
    by,
    id: account.id,
    account,
    add: <M extends ModelName>(model: M, fields: Partial<RecordOf<M>>): RecordOf<M> =>
      create(world, model, sent({ companyId: account.id, ...fields }), by),
    change: <M extends ModelName>(model: M, record: RecordOf<M>, fields: Partial<RecordOf<M>>): RecordOf<M> =>
      change(world, model, record, sent(fields), by),
    /** Calls a remote operation, by its name in the sandbox. Only those that write no answer of their own. */
    call: (operation: string, id: number | string, body: object = {}) =>
      operations[operation]!.run({
        world,
        by,
        files,
        body: sent(body),
        params: { id: String(id), code: String(id) },
        reply: undefined as never,
      }),
    /** A time as records keep it: 0 is today, 1 tomorrow, -1 yesterday. */
    day: (days: number, time: string) => set(addDays(diary.today, days), clock(time)).toISOString(),
    /** Whole days ago, at whatever hour the seed is made. */
    since: (days: number) => earlier(ago(diary.today, days, '09:20'), subDays(diary.today, days)).toISOString(),
    /** Lets something happen so many days ago, in its turn. */
    past: (days: number, time: string, happen: () => void) => diary.write(days, time, happen),
    /** Tests find these records by their names. */
    name(records: Record<string, { id: number }>) {
      for (const [key, { id }] of Object.entries(records)) world.records[key] = id
    },
  }
}
export type Books = ReturnType<typeof booksOf>
