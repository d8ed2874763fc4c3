import { afterEach, expect, test } from 'vitest'
import { convertToNumber, currency, net, reaches, total, useCurrencySymbol, vatIn } from './money'

afterEach(() => useCurrencySymbol(() => undefined))

test.each([
  ['$1,234.50', 1234.5],
  ['-20', -20],
  ['-$20', 20],
  ['(1,500)', 1500],
  ['1,5', 15],
  [' 7 ', 7],
  ['1e3', 1000],
  ['0x10', 16],
  ['  ', 0],
  [undefined, 0],
  [-3.5, -3.5],
  ['16%', NaN],
  ['1.2.3', NaN],
  ['1e999', NaN],
])('%j is read as %d', (typed, number) => expect(convertToNumber(typed)).toBe(number))

test.each([
  [0, '$0.00'],
  [null, ''],
  ['', ''],
  [NaN, ''],
  [Infinity, ''],
  ['12.5', '$12.50'],
  [1234567.891, '$1,234,567.89'],
  [-1234.5, '$-1,234.50'],
  [-123456, '$-123,456.00'],
  [0.125, '$0.13'],
  [1.005, '$1.00'],
  [1.5 * 175.43, '$263.15'],
  [66.9 + 33.1 - 100 - 1e-14, '$0.00'],
])('%j is shown as "%s"', (amount, shown) => expect(currency(amount)).toBe(shown))

test('the symbol follows the account', () => {
  let symbol = 'R$'
  useCurrencySymbol(() => symbol)
  expect(currency(1234.5)).toBe('R$1,234.50')
  symbol = 'Q'
  expect(currency(1)).toBe('Q1.00')
})

test.each([
  { base: 500, charges: {}, price: 500, vat: 0 },
  { base: 90, charges: { hasIVA: true, ivaRATE: 16 }, price: 104.4, vat: 14.4 },
  { base: 90, charges: { hasIVA: false, ivaRATE: 16 }, price: 90, vat: 0 },
  { base: 500, charges: { hasIVA: true, ivaRATE: 16, discount: { rate: 10 } }, price: 522, vat: 72 },
  { base: 500, charges: { hasIVA: true, ivaRATE: 8, discount: { rate: 0 } }, price: 540, vat: 40 },
])('$base charged with $charges costs $price', ({ base, charges, price, vat }) => {
  expect(total(base, charges)).toBe(price)
  expect(vatIn(price, charges)).toBeCloseTo(vat, 9)
  expect(net(price, charges)).toBeCloseTo(base, 9)
})

test('the last payment settles an order though its sum is off by a fraction of a cent', () => {
  expect(reaches(33.1, 100 - 66.9)).toBe(true)
  expect(reaches(33.3 + 33.3 + 33.3, 99.9)).toBe(true)
  expect(reaches(99.89, 99.9)).toBe(false)
})
