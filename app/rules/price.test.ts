import { expect, test } from 'vitest'
import { answeredRepairs, authorizedPrice, editedPrice, packagesPrice, salePrice } from './price'

const brakes = { price: 1000, customerApproval: true }
const clutch = { price: 500 }
const removed = { price: 70, customerApproval: true, toDelete: true }
const order = {
  labour: 100,
  discount: { rate: 10 },
  hasIVA: true,
  ivaRATE: 16,
  servicePackages: [brakes, clutch, removed],
}

test('an edited order charges labour and its repairs, once authorised the approved ones', () => {
  expect(editedPrice({ ...order, authorized: null })).toBe(1670.4)
  expect(editedPrice({ ...order, authorized: false })).toBe(1670.4)
  expect(editedPrice({ ...order, authorized: true })).toBe(1148.4)
  expect(editedPrice({})).toBe(0)
})

test('an authorisation charges its repairs without the labour', () => {
  expect(authorizedPrice(order, [brakes, clutch])).toBe(1566)
})

test('refused repairs leave the sum once the customer has answered', () => {
  const shown = { servicePackages: [brakes, clutch] }
  const sums = [null, undefined, true, false].map((authorized) =>
    packagesPrice(answeredRepairs({ ...shown, authorized })),
  )
  expect(sums).toEqual([1500, 1500, 1000, 1000])
})

test('a sale charges price × quantity of its lines, less the discount, plus VAT', () => {
  const serviceParts = [
    { price: 100, quantity: 2, subtotal: 500 },
    { price: 50, quantity: 1 },
  ]
  const serviceMasters = [{ price: 300, quantity: 1 }]
  const charges = { discount: { rate: 10 }, hasIVA: true, ivaRATE: 16 }
  expect(salePrice({ ...charges, serviceParts, serviceMasters })).toEqual({
    partsPrice: 250,
    mastersPrice: 300,
    price: 574.2,
  })
  expect(salePrice({ ...charges, hasIVA: false, discount: { rate: 0 }, serviceParts }).price).toBe(250)
})
