import { expect, test } from 'vitest'
import type { Appointment } from '@api/models/messages'
import { eventsOf, forToday, toConfirm, withRange } from './events'

const now = new Date('2026-03-10T12:00')
const appointments = [
  { id: 1, status: 0, date: '2026-03-09T10:00' },
  { id: 2, status: 0, date: '2026-03-10T09:00' },
  { id: 3, status: 1, date: '2026-03-10T18:00' },
  { id: 4, status: 1, date: '2026-03-10T08:00' },
  { id: 5, status: 2, date: '2026-03-10T13:00' },
] as Appointment[]
const ids = (found: Appointment[]) => found.map(({ id }) => id)

test('each appointment stands where it belongs: to be confirmed, for today, on the calendar', () => {
  expect(ids(toConfirm(appointments, now))).toEqual([2])
  expect(ids(forToday(appointments, now))).toEqual([4, 3])
  expect(ids(eventsOf(appointments, now))).toEqual([4, 5, 3])
})

test('a range read anew takes along what was deleted or moved meanwhile', () => {
  const found = [{ id: 1, status: 1, date: '2026-03-10T11:00' }] as Appointment[]
  expect(ids(withRange(appointments, found, now, now))).toEqual([1])
})
