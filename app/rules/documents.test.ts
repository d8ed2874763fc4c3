import { expect, test } from 'vitest'
import { orderSums, quoteSums } from './documents'

const texts = (sums: { text: string }[]) => sums.map(({ text }) => text)

test.each([
  [{ price: 522, hasIVA: true, ivaRATE: 16, discount: { rate: 10 } }, '$500.00'],
  [{ price: 1160, hasIVA: true, ivaRATE: 16 }, '$1,000.00'],
  [{ price: 90, hasIVA: false, discount: { rate: 10 } }, '$100.00'],
])('the net amount of %j is %s', (order, net) => {
  expect(quoteSums(order)[0]!.text).toBe(net)
})

test('a quote shows discount and VAT only where it has them, and no amount for what was given away', () => {
  expect(texts(quoteSums({ price: 939.6, hasIVA: true, ivaRATE: 16, discount: { rate: 10 } }))).toEqual([
    '$900.00',
    '10%',
    '$810.00',
    '$129.60',
    '$939.60',
  ])
  expect(texts(quoteSums({ price: 100, hasIVA: false }))).toEqual(['$100.00', '$100.00'])
  expect(texts(quoteSums({ price: 0, hasIVA: false, discount: { rate: 100 } }))[0]).toBe('')
})

test('a receipt leads from the prices of its lines to its total', () => {
  expect(texts(orderSums({ price: 939.6, hasIVA: true, ivaRATE: 16, discount: { rate: 10 } }))).toEqual([
    '10%',
    '$810.00',
    '$129.60',
    '$939.60',
  ])
  expect(texts(orderSums({ price: 90, hasIVA: false, discount: { rate: 10 } }))).toEqual(['10%', '$90.00'])
  expect(texts(orderSums({ price: 100, hasIVA: false, discount: { rate: 0 } }))).toEqual(['$100.00'])
})
