import { differenceInDays, endOfDay, format, formatDistanceToNow, isValid, startOfDay } from 'date-fns'
import { es } from 'date-fns/locale/es'
import type { Moment } from '@api/resource'

type Value = Moment | number | null | undefined

/** A day or time in Spanish, whatever the language in use, or nothing for no date. */
export function formatDate(value: Value, pattern: string): string {
  const date = new Date(value ?? NaN)
  return isValid(date) ? format(date, pattern, { locale: es }) : ''
}

/** How long ago or how far ahead, in Spanish words: "hace 3 días". */
export function fromNow(value: Value): string {
  const date = new Date(value ?? NaN)
  return isValid(date) ? formatDistanceToNow(date, { locale: es, addSuffix: true }) : ''
}

/** Full days from one time to another, negative backwards: 0 for less than a day either way. */
export const wholeDays = (from: Moment | number, to: Moment | number) => differenceInDays(new Date(to), new Date(from))

/** The records of a day. One dated at its very first instant does not count. */
export function countInDay<T extends { date: Moment }>(records: T[], day: Moment | number): T[] {
  const [start, end] = [startOfDay(new Date(day)), endOfDay(new Date(day))]
  return records.filter(({ date }) => new Date(date) > start && new Date(date) < end)
}
