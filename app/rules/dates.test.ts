import { afterEach, expect, test, vi } from 'vitest'
import { countInDay, formatDate, fromNow, wholeDays } from './dates'

afterEach(() => vi.useRealTimers())

test('dates are Spanish; no date shows nothing', () => {
  const date = new Date(2026, 0, 5, 15, 7)
  expect(formatDate(date, 'dd/MM/yy HH:mm')).toBe('05/01/26 15:07')
  expect(formatDate(date.toISOString(), "EEEE d 'de' MMMM")).toBe('lunes 5 de enero')
  expect([undefined, null, '', 'mañana'].map((value) => formatDate(value, 'dd/MM/yyyy'))).toEqual(['', '', '', ''])
})

test('times in words are Spanish', () => {
  vi.useFakeTimers({ now: new Date(2026, 0, 5, 12) })
  expect(fromNow(new Date(2026, 0, 2, 12))).toBe('hace 3 días')
  expect(fromNow(new Date(2026, 0, 7, 12))).toBe('en 2 días')
  expect(fromNow(undefined)).toBe('')
})

test.each([
  ['2026-01-05T12:00', '2026-01-06T11:59', 0],
  ['2026-01-05T12:00', '2026-01-04T12:01', 0],
  ['2026-01-05T12:00', '2026-01-08T13:00', 3],
  ['2026-01-05T12:00', '2026-01-03T11:00', -2],
])('from %s to %s are %d whole days', (from, to, days) => expect(wholeDays(from, to)).toBe(days))

test('a day has the records dated within it, but not at its first instant', () => {
  const records = ['2026-01-04T23:59', '2026-01-05T00:00', '2026-01-05T10:00', '2026-01-06T00:00'].map((date) => ({
    date,
  }))
  expect(countInDay(records, '2026-01-05T12:00')).toEqual([records[2]])
})
