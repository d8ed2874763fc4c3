import { expect, test } from 'vitest'
import type { Spayment } from '@api/models/finance'
import { complementOf, firstFolio, isNext } from './invoices'

test.each([
  ['A-0012', true, 12],
  ['27', true, 27],
  ['OT-B', true, undefined],
  ['A-0012', false, 'A-0012'],
  [undefined, true, undefined],
])('order number %j begins the number field (own folios: %j) with %j', (number, hasFolios, folio) => {
  expect(firstFolio(number, hasFolios)).toBe(folio)
})

test('complements count instalments and what was owed before, in cents', () => {
  const made = (amount: number, installment: number) => ({ amount, installment, supplement_uuid: `c${installment}` })
  const payments = [made(100.1, 1), made(200.2, 2), { amount: 299.7, paymentMethod: 4 }] as Spayment[]
  const order = { price: 600, sat_uuid: 'cfdi', customer: undefined }
  const last = complementOf(order, payments, 2).payments[0]!
  expect(last.payment_form).toBe('01')
  expect(last.related).toEqual([{ uuid: 'cfdi', installment: 3, last_balance: 299.7, amount: 299.7, currency: 'MXN' }])
  expect([0, 1, 2].map((place) => isNext([payments[2]!, ...payments], place))).toEqual([true, false, true])
})
