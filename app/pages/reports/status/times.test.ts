import { addMinutes } from 'date-fns'
import { expect, test } from 'vitest'
import { inWords, minutesInStatus, timeIn } from './times'

const now = new Date(2026, 11, 1, 12)
const ago = (minutes: number) => addMinutes(now, -minutes).toISOString()

test.each([
  [0, '0 min'],
  [59, '59 min'],
  [60, '1 Hora'],
  [89, '1 Hora'],
  [90, '2 Horas'],
  [1440, '24 Horas'],
  [1441, '1 Días'],
  [2160, '2 Días'],
])('%d minutes read "%s"', (minutes, text) => expect(inWords(minutes, 'Días', 'Hora')).toBe(text))

test('the time in a status counts from the latest change, whatever the order of the history', () => {
  const statusHistory = [2, 3, 0].map((id, place) => ({ id, date: ago([200, 90, 3000][place]!) }))
  const order = { status: 3, date: ago(3000), statusHistory }
  expect(minutesInStatus(order, now)).toBe(90)
  expect([0, 2, 3, 6].map((id) => timeIn({ id }, order, now))).toEqual(['2 días', '2 horas', '2 horas', ''])
})

test('an order without a history has stood in its status since it was received', () => {
  const order = { status: 0, date: ago(30) }
  expect(minutesInStatus(order, now)).toBe(30)
  expect([0, 2].map((id) => timeIn({ id }, order, now))).toEqual(['30 min', ''])
  expect(timeIn({ id: 0 }, { ...order, statusHistory: [] }, now)).toBe('')
})
