import { expect, test } from 'vitest'
import { chargeOf } from './battery'

test('the battery is as full as the band of its voltage says, and empty between two bands', () => {
  const charges = [10, 10.1, 11.9, 12, 12.4, 12.5, 12.8, 12.9, 13, 11.95, 12.47, 12.85, 0, undefined].map(
    (volts) => chargeOf(volts).percentage,
  )
  expect(charges).toEqual([0, 10, 10, 60, 60, 80, 80, 100, 100, 0, 0, 0, 0, 0])
  expect(chargeOf(12.5).resultClass).toBe('bg-success lt')
})
