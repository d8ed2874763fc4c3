/*
 * Checks which request remove sends for different kinds of records, and with which marks. The
 * global fetch is replaced by a stub that answers with an empty object, and a user of account 5 is
 * logged in, so the expected addresses lie below /api/Companies/5. Each row makes one call, then
 * the method, address and body of the newest request are compared with the row.
 */
import { expect, test, vi } from 'vitest'
import type { Expense } from './models/finance'
import { remove } from './remove'
import { TokenStore } from './session'

/**
 * Builds a new Response per call, because a body can be read only once and the rows share this
 * stub.
 */
const fetch = vi.fn<typeof globalThis.fetch>(async () => Response.json({}))
vi.stubGlobal('fetch', fetch)
TokenStore.setUser('stored', 5)

/**
 * Fields are spread over a fixed id of 9, so a row states just what decides the way an expense
 * goes.
 */
const expense = (fields: Partial<Expense>) => remove('expenses', { id: 9, ...fields } as Expense)

// Rows without marks expect a DELETE. The four expense rows walk through the choice made from
// discriminator and regularExpenseId: 'invoice' is marked as deleted, another discriminator or a
// regularExpenseId of 4 is destroyed, and an expense with neither is also made inactive.
test.each<[name: string, call: () => Promise<unknown>, request: string, marks?: object]>([
  ['a customer', () => remove('customers', { id: 9 }), 'PUT /customers/9', { deleted: true }],
  ['an employee', () => remove('employees', { id: 9 }), 'PUT /employees/9', { active: false, deleted: true }],
  ['a quote', () => remove('budgets', { id: 9 }), 'PUT /budgets/9', { active: false }],
  ['a reminder', () => remove('reminders', { id: 9 }), 'DELETE /reminders/9'],
  ['a payment of a purchase', () => expense({ discriminator: 'invoice' }), 'PUT /expenses/9', { deleted: true }],
  ['an expense of an order', () => expense({ discriminator: 'Service' }), 'DELETE /expenses/9'],
  ['a payment of the rent', () => expense({ regularExpenseId: 4 }), 'DELETE /expenses/9'],
  ['the rent itself', () => expense({}), 'PUT /expenses/9', { active: false, deleted: true }],
])('%s goes in its own way', async (_, call, request, marks) => {
  await call()
  const [url, options] = fetch.mock.lastCall!
  // Replacing a string touches the first space only, so 'PUT /budgets/9' becomes 'PUT
  // /api/Companies/5/budgets/9'.
  expect(`${options?.method} ${url}`).toBe(request.replace(' ', ' /api/Companies/5'))
  // Without marks this expects undefined, so a DELETE must carry no body. The JSON text is
  // compared, so the order of the marks counts: active comes before deleted.
  expect(options?.body).toBe(marks && JSON.stringify(marks))
})
