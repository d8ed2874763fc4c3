import { addMinutes, format, isSameMinute, set, startOfDay, startOfMinute, subDays } from 'date-fns'
import type { Customer } from '@api/models/customers'
import type { Appointment, Reminder } from '@api/models/messages'
import { t } from '@/core/text/language'
import { wholeDays } from '@/rules/dates'
import { fullName } from '@/rules/names'

/** An appointment with its reminder, while both are being typed. */
export interface AppointmentDraft extends Partial<Omit<Appointment, 'name' | 'date' | 'reminder'>> {
  name: string
  date: Date
  withReminder: boolean
  reminder: Partial<Reminder>
}

const QUARTER = 15

/** The next quarter of an hour. */
export function nextQuarter(now = new Date()): Date {
  const minutes = now.getMinutes() % QUARTER
  return addMinutes(startOfMinute(now), minutes ? QUARTER - minutes : 0)
}

export const newAppointment = (date = nextQuarter()): AppointmentDraft => ({
  name: '',
  date,
  status: 1,
  withReminder: false,
  reminder: { email: false, sms: false },
})

/** A stored appointment, ready to be edited. */
export const draftOf = ({ reminder, ...appointment }: Appointment): AppointmentDraft => ({
  ...appointment,
  date: new Date(appointment.date),
  withReminder: !!reminder?.id,
  reminder: reminder ?? { email: false, sms: false },
})

const nameFor = (customer?: Customer | null) =>
  customer ? `${t('Common.APPOINTMENT_FROM')} ${fullName(customer)}` : ''

/** What follows from whose appointment it is. A name or number that somebody typed stays. */
export function contactOf(
  { name, phone }: Pick<AppointmentDraft, 'name' | 'phone'>,
  customer: Customer | null | undefined,
  before?: Customer | null,
) {
  return {
    customerId: customer?.id ?? null,
    name: !name || name === nameFor(before) ? nameFor(customer) : name,
    phone: !phone || phone === before?.cellphone ? (customer?.cellphone ?? '') : phone,
    email: customer?.email ?? '',
  }
}

/** How many days ahead a reminder is due. */
export const leadOf = ({ date, reminder }: AppointmentDraft) =>
  reminder.dueDate ? wholeDays(reminder.dueDate, date) : 0

/** When it is due, at the appointment's own time of day. */
export const dueDate = (date: Date, lead: number) => subDays(set(date, { milliseconds: 0 }), lead)

const FIRST_HOUR = 5

/** The quarter hours of a day to choose from, and the time chosen already, whatever it is. */
export function timesWith(chosen: Date) {
  const day = startOfDay(chosen)
  const quarters = Array.from({ length: (24 - FIRST_HOUR) * 4 }, (_, place) =>
    addMinutes(day, FIRST_HOUR * 60 + place * QUARTER),
  )
  const times = quarters.some((time) => isSameMinute(time, chosen)) ? quarters : [chosen, ...quarters]
  return times
    .sort((one, other) => +one - +other)
    .map((time) => ({ value: format(time, 'HH:mm'), label: format(time, 'h:mm a') }))
}
