import { differenceInMinutes } from 'date-fns'
import type { StatusEntry } from '@api/models/accounts'
import type { Service } from '@api/models/services'

type Order = Pick<Service, 'date' | 'status' | 'statusHistory'>

const HOUR = 60
const DAY = 24 * HOUR

/** Whole minutes as days, hours or minutes; a day to the minute still counts as hours. */
export function inWords(minutes: number, days: string, hour: string): string {
  if (minutes / DAY > 1) return `${Math.round(minutes / DAY)} ${days}`
  if (minutes < HOUR) return `${minutes} min`
  const hours = Math.round(minutes / HOUR)
  return `${hours} ${hour}${hours > 1 ? 's' : ''}`
}

const minutesTo = (to: Date, from: Date | string) => differenceInMinutes(to, new Date(from))

const newestFirst = (history: NonNullable<Order['statusHistory']>) =>
  [...history].sort((one, other) => +new Date(other.date) - +new Date(one.date))

/** When an order came into its status; one that never changed it was received in it. */
export const lastChange = ({ statusHistory = [], date }: Order) => newestFirst(statusHistory ?? [])[0]?.date ?? date

export const minutesInStatus = (order: Order, now: Date) => minutesTo(now, lastChange(order))

/** How long an order stood in a status when it was last there, or has stood there by now; nothing if never. */
export function timeIn({ id }: Pick<StatusEntry, 'id'>, order: Order, now: Date): string {
  const history = order.statusHistory ? newestFirst(order.statusHistory) : [{ id: order.status, date: order.date }]
  const at = history.findIndex((entry) => entry.id === id)
  const minutes = at < 0 ? 0 : minutesTo(new Date(history[at - 1]?.date ?? now), history[at]!.date)
  return minutes ? inWords(minutes, 'días', 'hora') : ''
}
