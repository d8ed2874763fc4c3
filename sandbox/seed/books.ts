import { addDays, set, subDays } from 'date-fns'
import type { ModelName } from '../../api/relations'
import type { RecordOf } from '../../api/resource'
import { groupOf } from '../access'
import { change, create } from '../records'
import type { Caller } from '../rules'
import type { World } from '../world'

const clock = (time: string) => {
  const [hours = 0, minutes = 0] = time.split(':').map(Number)
  return { hours, minutes, seconds: 0, milliseconds: 0 }
}

/** So many days ago at that time, but never less: what happened today has happened by now. */
export function ago(world: World, days: number, time = '10:00'): Date {
  const now = subDays(world.now(), days)
  const then = set(now, clock(time))
  return then < now ? then : now
}

/** That time of a day: 0 is today, 1 tomorrow. */
export const on = (world: World, days: number, time: string) => set(addDays(world.now(), days), clock(time))

/** Writes records the way the owner of an account would: they are its own, and all rules run. */
export function booksOf(world: World, name: string) {
  const account = world.get('Company', world.accounts[name])!
  const by: Caller = { token: '', account, dataAccount: account.id, group: groupOf(world, account) }
  return {
    world,
    by,
    account,
    add: <M extends ModelName>(model: M, fields: Partial<RecordOf<M>>): RecordOf<M> =>
      create(world, model, { companyId: account.id, ...fields }, by),
    change: <M extends ModelName>(model: M, record: RecordOf<M>, fields: Partial<RecordOf<M>>): RecordOf<M> =>
      change(world, model, record, fields, by),
    /** Lets something happen so many days ago. */
    ago: <T>(days: number, time: string, happen: () => T): T => world.at(ago(world, days, time), happen),
  }
}
export type Books = ReturnType<typeof booksOf>
