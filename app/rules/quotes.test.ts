import { expect, test } from 'vitest'
import type { Budget, BudgetPackage } from '@api/models/quotes'
import { withPrices } from './quotes'

const repair = (price: number, customerApproval = false) => ({ price, customerApproval }) as BudgetPackage
const vat = { hasIVA: true, ivaRATE: 16 }
const lines = { budgetParts: [{ price: 20, quantity: 2, subtotal: 1 }], budgetMasters: [{ price: 10, quantity: 1 }] }

test.each([
  ['is unanswered: its stored price', { status: 0, price: 99, budgetPackages: [repair(100), repair(50)] }, 150, 99],
  ['was accepted in part', { status: 1, ...vat, budgetPackages: [repair(100, true), repair(50)] }, 100, 116],
  ['was authorised by the workshop', { status: 1, budgetPackages: [repair(100), repair(50)] }, 150, 150],
  [
    'has lines of its own, extra labour and a discount',
    { status: 1, ...vat, ...lines, labour: 50, discount: { rate: 10 }, budgetPackages: [repair(100, true)] },
    ...([100, 208.8] as const),
  ],
  ['lacks discount and tax', { status: 1, discount: null, price: 7 }, 0, 0],
])('a quote that %s', (_, quote, packagesPrice, price) => {
  expect(withPrices(quote as unknown as Budget)).toMatchObject({ packagesPrice, price })
})
