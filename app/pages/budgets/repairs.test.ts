import { expect, test } from 'vitest'
import type { Repair } from '@api/models/services'
import { copyRepair } from './repairs'

test('a repair copied from elsewhere brings no answer, no purchase and no finished work along', () => {
  const stored = {
    id: 4,
    companyId: 1,
    name: 'Frenos',
    price: 900,
    customerApproval: false,
    budgetId: 7,
    public: true,
    parts: [{ id: 5, name: 'Balatas', price: 600, partId: 3, tags: [{ name: 'Ordenada' }], stockentryId: 8 }],
    masters: [{ id: 6, description: 'Cambio', price: 300, masterId: 2, status: 4, workedMinutes: 50 }],
  }
  expect(copyRepair(stored as unknown as Repair)).toEqual({
    name: 'Frenos',
    price: 900,
    parts: [{ name: 'Balatas', price: 600, partId: 3 }],
    masters: [{ description: 'Cambio', price: 300, masterId: 2 }],
  })
})
