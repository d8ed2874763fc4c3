import { expect, test } from 'vitest'
import { ORDER_STATUS, PAYMENT_PERIOD, SALE_STATUS, SERVICE_STATUS } from '@/tables/codes'
import { authorizedToStr, dueText, label } from './labels'

// No dictionary is loaded here, so keys stand for their texts.
test.each([
  [SERVICE_STATUS, 3, 'ServiceStatus.FINISHED'],
  [SERVICE_STATUS, '3', 'ServiceStatus.FINISHED'],
  [SERVICE_STATUS, 0, 'ServiceStatus.RECEIVED'],
  [SERVICE_STATUS, -1, 'Cotización'],
  [SERVICE_STATUS, 1, ''],
  [SERVICE_STATUS, '', ''],
  [SERVICE_STATUS, null, ''],
  [SALE_STATUS, 0, 'SALE_STATUS.Pendiente'],
  [ORDER_STATUS, 30, 'cancelada'],
  [PAYMENT_PERIOD, 2, 'Common.FORTNIGHT'],
  [PAYMENT_PERIOD, undefined, 'Common.ANY_M'],
])('%o: %j reads "%s"', (table, code, text) => expect(label(table, code)).toBe(text))

test('an unanswered quote is pending, a missing answer is none', () => {
  expect([null, true, false, undefined].map(authorizedToStr)).toEqual([
    'SERVICES_LIST.PENDING_AUTHORIZATIONS',
    'ServiceStatus.AUTHORIZED',
    'ServiceStatus.NOT_AUTHORIZED',
    'ServiceStatus.NOT_AUTHORIZED',
  ])
})

test('a reminder of today is neither due nor overdue', () => {
  expect([3, 0, -2].map(dueText)).toEqual(['Header.EXPIRES_IN 3', '0', 'Header.EXPIRED 2'])
})
