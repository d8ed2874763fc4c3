import { expect, test } from 'vitest'
import { belowMinimum } from './stock'

test.each([
  [5, 5, false],
  [0, 1, true],
  [0, undefined, false],
  [-1, undefined, true],
])('a stock of %i with a minimum of %s is below it: %s', (stock, min, expected) => {
  expect(belowMinimum.passes({ stock, min })).toBe(expected)
})
