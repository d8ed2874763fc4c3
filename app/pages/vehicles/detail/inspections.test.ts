import { expect, test } from 'vitest'
import { withInspection } from './inspections'

test('an inspection saved twice stands once, beside what a colleague has added', () => {
  const mine = { createdAt: new Date('2026-03-01T10:00:00Z'), notes: 'cadena' }
  const theirs = { createdAt: '2026-03-01T10:05:00.000Z' }
  const stored = [{ createdAt: '2026-03-01T10:00:00.000Z' }, theirs]
  expect(withInspection(stored, mine)).toEqual([mine, theirs])
  expect(withInspection([theirs], mine)).toEqual([theirs, mine])
})
