import { expect, test } from 'vitest'
import type { Service } from '@api/models/services'
import { orderTotals } from './totals'

const charges = { labour: 100, discount: { rate: 10 }, hasIVA: true, ivaRATE: 16 }
const lines = {
  serviceParts: [{ price: 200, quantity: 2 }],
  serviceMasters: [{ price: 500, quantity: 1 }],
}
const order = (fields: object) => orderTotals({ ...charges, ...lines, ...fields } as unknown as Service)

test('the discount of an order is taken on its repairs, that of a sale on its lines', () => {
  const servicePackages = [{ price: 900, customerApproval: true }, { price: 300 }]
  const price = 1044
  expect(order({ serviceType: 0, authorized: true, servicePackages, price, payed: 44 })).toMatchObject({
    packages: 900,
    discount: 100,
    rest: 1000,
  })
  // The authorisation fixed a price without the extra labour.
  expect(order({ serviceType: 0, authorized: true, servicePackages, price: 939.6 })).toMatchObject({
    labour: 0,
    discount: 90,
  })
  // Until the customer answers, every repair counts.
  expect(order({ serviceType: 0, authorized: null, servicePackages })).toMatchObject({ packages: 1200, discount: 130 })
  expect(order({ serviceType: 1, authorized: null })).toMatchObject({ parts: 400, masters: 500, discount: 100 })
})

test.each([
  ['by the workshop', 1357.2, undefined, undefined, 1200],
  ['by the customer, who had taken one out', 1044, true, false, 900],
  ['and edited since', 1357.2, true, false, 1200],
])('the sums of a quote refused %s make its price', (_, price, first, second, packages) => {
  const servicePackages = [
    { price: 900, customerApproval: first },
    { price: 300, customerApproval: second },
  ]
  const refused = { serviceType: 0, authorized: false, servicePackages, price }
  expect(order(refused)).toMatchObject({ packages, labour: 100 })
})
