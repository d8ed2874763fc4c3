import { computed, ref, shallowRef, watch } from 'vue'
import {
  addDays,
  addMonths,
  eachDayOfInterval,
  endOfDay,
  endOfMonth,
  endOfWeek,
  isBefore,
  set,
  startOfDay,
  startOfMonth,
  startOfToday,
  startOfWeek,
} from 'date-fns'
import { Company } from '@api/models/accounts'
import type { Appointment } from '@api/models/messages'
import type { Where } from '@api/resource'
import { hasAccess } from '@/core/account/permissions'
import { useAction } from '@/core/screen/action'
import { useLoad } from '@/core/screen/load'
import { moveOn } from '@/core/screen/steps'
import { toast } from '@/core/screen/toasts'
import { formatDate } from '@/rules/dates'
import { openAppointment } from '..'
import { CONFIRMED, TO_CONFIRM, withRange } from './events'

export type View = 'month' | 'week' | 'day'

const isPast = (date: Date) => isBefore(date, startOfToday())

/** The workshop's appointments, read as their weeks come into sight, in one list that all parts of the page show. */
export function useCalendar() {
  const view = ref<View>('month')
  /** A day of the period in sight. */
  const day = ref(startOfToday())
  const days = computed(() => {
    if (view.value === 'day') return [day.value]
    const [first, last] =
      view.value === 'week' ? [day.value, day.value] : [startOfMonth(day.value), endOfMonth(day.value)]
    return eachDayOfInterval({ start: startOfWeek(first), end: endOfWeek(last) })
  })
  const title = computed(() => {
    if (view.value === 'month') return formatDate(day.value, 'MMMM yyyy')
    if (view.value === 'day') return formatDate(day.value, "EEEE d 'de' MMMM")
    return `${formatDate(days.value[0], 'd MMM')} – ${formatDate(days.value.at(-1), 'd MMM yyyy')}`
  })
  function move(way: 1 | -1) {
    day.value =
      view.value === 'month' ? addMonths(day.value, way) : addDays(day.value, view.value === 'week' ? way * 7 : way)
  }

  const appointments = shallowRef<Appointment[]>([])
  const read = (where: Where<Appointment>) =>
    Company.appointments({ filter: { where, include: ['customer', 'vehicle', 'reminder'] } })
  const load = useLoad(async () => {
    const [start, end] = [days.value[0]!, days.value.at(-1)!]
    // Both bounds are left out.
    const [from, to] = [new Date(+startOfDay(start) - 1), new Date(+endOfDay(end) + 1)]
    const found = await read({ and: [{ date: { gt: from } }, { date: { lt: to } }] })
    appointments.value = withRange(appointments.value, found, start, end)
    return true
  })
  watch(
    () => days.value.map(Number).join(),
    () => load.reload(),
  )
  const waiting = useLoad(async () => {
    const today = startOfToday()
    const [asked, ofToday] = await Promise.all([
      read({ status: TO_CONFIRM, date: { gt: new Date(+today - 1) } }),
      read({ and: [{ date: { gt: new Date(+today - 1) } }, { date: { lt: addDays(today, 1) } }] }),
    ])
    put(...asked, ...ofToday)
    return true
  })

  /** Shows appointments as they are now. What an answer leaves out, tasks and marks, stays. */
  function put(...changed: Appointment[]) {
    const known = new Map(appointments.value.map((one) => [one.id, one]))
    for (const one of changed) known.set(one.id, { ...known.get(one.id), ...one })
    appointments.value = [...known.values()]
  }
  function take(saved: Appointment | undefined) {
    if (saved?.deleted) appointments.value = appointments.value.filter(({ id }) => id !== saved.id)
    else if (saved) put(saved)
  }

  const edit = async (appointment: Appointment) =>
    take(await openAppointment({ appointment, resume: isPast(new Date(appointment.date)) }))
  /** For a time of its own, a whole day, or as soon as possible. */
  async function book(date?: Date, wholeDay?: boolean) {
    if ((date && isPast(date)) || !hasAccess('appointments_new')) return
    take(await openAppointment({ date: date && wholeDay ? set(date, { hours: 10, minutes: 0 }) : date }))
  }
  const { run: answer } = useAction(
    async (appointment: Appointment, status: number) => {
      await moveOn(Company.appointments, appointment, { status })
      put({ ...appointment, status })
      const text = status === CONFIRMED ? 'ALERTS.APPOINTMENT_CONFIRMED' : 'ALERTS.APPOINTMENT_REJECTED'
      toast(text, { title: 'Common.READY' })
    },
    { renew: () => Promise.all([load.reload(), waiting.reload()]) },
  )

  return { view, day, days, title, move, appointments, load, waiting, edit, book, answer, isPast }
}
