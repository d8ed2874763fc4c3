import { beforeEach, expect, test } from 'vitest'
import type { Service } from '@api/models/services'
import { currentUser } from '@/core/account/session'
import { optionsMenu, printMenu } from './menus'
import { firstTab } from './tabs'

beforeEach(() => Object.assign(currentUser, { role: 0, country: 'México' }))

const order = (fields: Partial<Service>) =>
  ({ serviceType: 0, status: 2, authorized: true, price: 100, closed: false, ...fields }) as Service
const quote = { status: -1, authorized: null }
const sale = { serviceType: 1, authorized: null }

test.each<[string, Partial<Service>, string]>([
  ['a quote', quote, 'EDIT BUDGET'],
  ['a rejected quote', { ...quote, authorized: false }, 'EDIT BUDGET'],
  ['a running order', {}, 'BILL, EDIT SERVICE, CANCEL SERVICE'],
  ['a finished order', { status: 3 }, 'BILL, CANCEL SERVICE'],
  ['a delivered order', { status: 4 }, 'BILL, EDIT SERVICE, CANCEL SERVICE, CREDIT_MEMO'],
  ['a cancelled order', { status: 5 }, 'BILL, CREDIT_MEMO'],
  ['a closed order', { closed: true }, 'BILL'],
  ['a sale', sale, 'BILL, EDIT SALE, CANCEL SALE'],
  ['a delivered sale', { ...sale, status: 4 }, 'BILL, CREDIT_MEMO, CANCEL SALE'],
  ['a cancelled sale', { ...sale, status: 5 }, 'BILL, CREDIT_MEMO'],
])('%s offers what may be done with it', (_, fields, titles) => {
  const entries = optionsMenu(order(fields), () => {})
  expect(entries.map(({ title }) => title.replaceAll('Common.', '')).join(', ')).toBe(titles)
})

test('a quote without prices has fewer papers than an order', () => {
  const titles = (fields: Partial<Service>) => printMenu(order(fields)).map(({ title }) => title.split('.')[1])
  const always = ['CHECKIN', 'ACCESSION_CONTRACT', 'QUOTATION_CONTRACT', 'NOTES', 'CUSTOMER_CONFORMITY']
  expect(titles(quote)).toEqual(always)
  expect(titles({ ...quote, authorized: true })).toEqual([...always.slice(0, 3), 'SERVICE', ...always.slice(3)])
})

test.each<[Partial<Service>, string | undefined, number]>([
  [{ status: 0 }, '0', 0],
  [{ status: 0, receptionSignature: 'firma' }, undefined, 2],
  [{ status: 2 }, undefined, 2],
  [{ status: 3 }, 'x', 7],
  [{ status: 3 }, '5', 5],
  [{ status: 6 }, '9', 2],
  [{ ...sale, status: 4 }, undefined, 0],
])('of %o, asked for tab %s, tab %i opens', (fields, asked, tab) => {
  expect(firstTab(order(fields), asked)).toBe(tab)
})
