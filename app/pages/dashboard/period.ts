import { addDays, eachDayOfInterval, format, startOfDay } from 'date-fns'
import type { StatusEntry } from '@api/models/accounts'
import type { Service } from '@api/models/services'
import type { DateRange } from '@/components/fields/RangePicker.vue'
import { countInDay } from '@/rules/dates'

type Order = Pick<Service, 'status' | 'date'>

/** What to ask for to get the whole days of a range: the server leaves out both bounds. */
export const boundsOf = ({ startDate, endDate }: DateRange): DateRange => ({
  startDate: new Date(+startOfDay(startDate) - 1),
  endDate: addDays(startOfDay(endDate), 1),
})

export const countOf = (orders: Order[], status: number) =>
  orders.filter((order) => Number(order.status) === status).length

/** By the id of the status. */
const colours: (string | undefined)[] = ['#00a3d8', '#F4E30C', '#5AAE12', '#1A92B1', '#d9544f', '#EF000F']

/** How many orders stand in each status of the workshop. Quotes stand in none. */
export const slicesOf = (orders: Order[], statuses: StatusEntry[]) => ({
  labels: statuses.map(({ description }) => description),
  values: statuses.map(({ id }) => countOf(orders, id)),
  colours: statuses.map(({ id }) => colours[id]),
})

/** How many orders were received on each day of a range. */
export function barsOf(orders: Order[], { startDate, endDate }: DateRange) {
  const ofDay = new Map<number, Order[]>()
  for (const order of orders) {
    const day = +startOfDay(new Date(order.date))
    ofDay.set(day, [...(ofDay.get(day) ?? []), order])
  }
  const days = eachDayOfInterval({ start: startDate, end: endDate })
  return {
    labels: days.map((day) => format(day, 'dd-M')),
    values: days.map((day) => countInDay(ofDay.get(+day) ?? [], day).length),
  }
}
