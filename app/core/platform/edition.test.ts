import { expect, test } from 'vitest'
import { editionOf } from './edition'

test.each([
  ['localhost', 'app', [1, 2, 3]],
  ['www.tornavo.example', 'app', [1, 2, 3]],
  ['norte.tornavo.example', 'norte', [1, 2, 3]],
  ['vendra.localhost', 'vendra', [4, 5]],
])('%s serves the edition %s', (host, subdomain, types) => {
  const edition = editionOf(host)
  expect(edition.subdomain).toBe(subdomain)
  expect(edition.vehicle_types.map(({ type }) => type)).toEqual(types)
  expect(edition.partner).toBe(subdomain === 'vendra')
})
