import { endOfDay, isSameDay } from 'date-fns'
import type { Appointment } from '@api/models/messages'

/** Those of today and those of the days after it, each in order. */
export function splitByDay(appointments: Appointment[], now = new Date()) {
  const sorted = [...appointments].sort((one, other) => +new Date(one.date) - +new Date(other.date))
  return {
    today: sorted.filter(({ date }) => isSameDay(new Date(date), now)),
    later: sorted.filter(({ date }) => new Date(date) > endOfDay(now)),
  }
}

/** Who comes; the appointment's own name if it has no customer. */
export const visitorOf = ({ customer, name }: Appointment) =>
  [customer?.name ?? name, customer?.lastname].filter(Boolean).join(' ')
