import { expect, test } from 'vitest'
import type { Provider, Supplier } from '@api/models/inventory'
import { offeredOf } from './offered'

test('whoever is linked is not offered again, however many providers stand for one supplier', () => {
  const suppliers = [{ id: 1 }, { id: 2 }] as Supplier[]
  const links = [1, 1, null, 99].map((supplierId, id) => ({ id, supplierId })) as Provider[]
  expect(offeredOf(suppliers, links)).toEqual({ suppliers: [suppliers[1]], providers: [links[2], links[3]] })
})
