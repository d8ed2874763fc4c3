import { expect, test } from 'vitest'
import { calculatePackPrice, calSubtotal, lines } from './repair'

test.each([
  [{ price: 120, quantity: 3, subtotal: 1 }, 360],
  [{ price: 0, quantity: 3, subtotal: 360 }, 0],
  [{ price: undefined, quantity: 3, subtotal: 350 }, 350],
  [{ price: 120, quantity: 0, subtotal: 350 }, 350],
])('%o has the subtotal %d', (line, subtotal) => expect(calSubtotal(line)).toBe(subtotal))

test('a repair costs the subtotals of the lines that count, less its own discount', () => {
  const repair = {
    price: 5,
    parts: [{ subtotal: 300 }, { subtotal: 200, toDelete: true }, { subtotal: 80, substract: true }],
    masters: [{ price: 50, quantity: 2, subtotal: 700 }],
    packageParts: [{ subtotal: 9999 }],
  }
  expect(calculatePackPrice(repair)).toBe(1000)
  expect(calculatePackPrice({ ...repair, discount: { rate: 15 } })).toBe(850)
  expect(calculatePackPrice({ ...repair, discount: { rate: 15 }, manualPrice: true })).toBe(5)
  expect(calculatePackPrice({})).toBe(0)
})

test('records take the place of the lists, each kind by itself', () => {
  const repair = { parts: [{ name: 'old' }], masters: [{ description: 'kept' }], packageParts: [{ name: 'new' }] }
  expect(lines({ ...repair, packageMasters: [] })).toEqual({ parts: [{ name: 'new' }], masters: repair.masters })
})
