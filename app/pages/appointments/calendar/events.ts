import { endOfDay, isSameDay, startOfDay } from 'date-fns'
import type { Appointment } from '@api/models/messages'
import { t } from '@/core/text/language'
import { carName, fullName } from '@/rules/names'

/** `status` of an appointment that a customer asked for elsewhere, and of one that stands. */
export const TO_CONFIRM = 0
export const CONFIRMED = 1
export const REJECTED = 2

const inOrder = (appointments: Appointment[]) =>
  [...appointments].sort((one, other) => +new Date(one.date) - +new Date(other.date))

/** What the calendar shows of a day. */
export const eventsOf = (appointments: Appointment[], day: Date) =>
  inOrder(appointments.filter(({ date, status }) => status !== TO_CONFIRM && date && isSameDay(new Date(date), day)))

export const toConfirm = (appointments: Appointment[], now = new Date()) =>
  inOrder(appointments.filter(({ date, status }) => status === TO_CONFIRM && new Date(date) >= startOfDay(now)))

export const forToday = (appointments: Appointment[], now = new Date()) =>
  inOrder(appointments.filter(({ date, status }) => status === CONFIRMED && isSameDay(new Date(date), now)))

/** The list after the days of a range were read anew. */
export const withRange = (appointments: Appointment[], found: Appointment[], start: Date, end: Date) => {
  const isInRange = ({ date }: Appointment) => new Date(date) >= startOfDay(start) && new Date(date) <= endOfDay(end)
  const read = new Set(found.map(({ id }) => id))
  return [...appointments.filter((one) => !isInRange(one) && !read.has(one.id)), ...found]
}

export const titleOf = ({ name, customer }: Appointment) => name || fullName(customer)
export const vehicleOf = ({ vehicleName, vehicle }: Appointment) =>
  vehicleName || carName(vehicle, 'brand', 'subbrand') || t('Common.NOT_ASSIGNED')
export const colourOf = ({ deleted, attended }: Appointment) =>
  deleted ? 'cancelled' : attended ? 'attended' : 'waiting'
