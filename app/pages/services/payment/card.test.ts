import { expect, test } from 'vitest'
import { isCardNumber, isCvc, isExpiry } from './card'

test.each([
  ['4242 4242 4242 4242', true],
  ['4242-4242-4242-4241', false],
  ['378282246310005', true],
  ['5555555555554444', true],
  ['9999999999999995', false],
  ['', false],
])('the card number "%s" counts: %s', (number, counts) => {
  expect(isCardNumber(number)).toBe(counts)
})

test.each([
  ['3', '26', true],
  ['02', '2026', false],
  ['13', '27', false],
  ['3', '1926', false],
])('a card that ends %s/%s is good in March 2026: %s', (exp_month, exp_year, good) => {
  expect(isExpiry({ exp_month, exp_year }, new Date(2026, 2, 31, 20))).toBe(good)
  expect([isCvc('12'), isCvc('1234')]).toEqual([false, true])
})
