import { expect, test } from 'vitest'
import type { Service } from '@api/models/services'
import { partsToReturn, partsToTake } from './partsOut'

const pads = { id: 31, partId: 5, quantity: 2 }
const oil = { id: 32, partId: 6, quantity: 0.3 }
const order = (fields: object = {}) =>
  ({
    serviceType: 0,
    status: 2,
    serviceParts: [pads, oil],
    servicePackages: [{ id: 11, parts: [pads, oil] }],
    ...fields,
  }) as Service
const move = (movementType: number, partId: number, quantity: number) => ({ movementType, partId, quantity })
const left = [move(1, 5, 2), move(1, 6, 0.3)]

test.each([
  ['nothing is known', [], false, [31, 32]],
  ['it was finished before there was a kardex', [], true, []],
  ['it was finished', left, true, []],
  ['they came back when it was cancelled', [...left, move(6, 5, 2), move(6, 6, 0.1), move(6, 6, 0.2)], true, [31, 32]],
  ['one was credited', [...left, move(9, 5, 2)], true, []],
  ['one line was added since', [move(1, 5, 2)], false, [32]],
])('parts leave the stock unless they are out: %s', (_, movements, otherwise, expected) => {
  const parts = partsToTake(order(), { movements, otherwise: () => otherwise })
  expect(parts.map(({ id, willDiscount }) => willDiscount && id)).toEqual(expected)
})

test('what is out comes back, with every repair cancelled, also if one of two lines with its part was credited', () => {
  const second = { id: 33, partId: 5, quantity: 2 }
  const bulb = { id: 34, quantity: 1 }
  const repairs = [
    { id: 11, parts: [pads, oil] },
    { id: 12, parts: [second, bulb] },
  ]
  const movements = [move(1, 5, 4), move(9, 5, 2), move(1, 6, 0.3), move(6, 6, 0.3)]
  const back = [pads, second].map((line) => ({ ...line, returnToInventory: true }))
  const ledger = { movements, otherwise: () => true }
  expect(partsToReturn(order({ servicePackages: repairs }), ledger)).toEqual({
    servicePackages: [
      { id: 11, toCancel: true, parts: [back[0], oil] },
      { id: 12, toCancel: true, parts: [back[1], bulb] },
    ],
  })
  const sale = order({ serviceType: 1, serviceParts: [pads, oil, second] })
  expect(partsToReturn(sale, ledger)).toEqual({ parts: back })
})
