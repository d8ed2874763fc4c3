import { expect, test } from 'vitest'
import { chargeOf, withInspection } from './inspections'

test('the battery is as full as the band of its voltage says, and empty between two bands', () => {
  const charges = [10, 10.1, 11.9, 12, 12.4, 12.5, 12.8, 12.9, 13, 11.95, 12.47, 12.85, 0, undefined].map(
    (volts) => chargeOf(volts).percentage,
  )
  expect(charges).toEqual([0, 10, 10, 60, 60, 80, 80, 100, 100, 0, 0, 0, 0, 0])
  expect(chargeOf(12.5).resultClass).toBe('bg-success lt')
})

test('an inspection saved twice stands once, beside what a colleague has added', () => {
  const mine = { createdAt: new Date('2026-03-01T10:00:00Z'), notes: 'cadena' }
  const theirs = { createdAt: '2026-03-01T10:05:00.000Z' }
  const stored = [{ createdAt: '2026-03-01T10:00:00.000Z' }, theirs]
  expect(withInspection(stored, mine)).toEqual([mine, theirs])
  expect(withInspection([theirs], mine)).toEqual([theirs, mine])
})
