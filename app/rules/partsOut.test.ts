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

test('of two lines with one part, only the one that is out comes back, with every repair cancelled', () => {
  const second = { id: 33, partId: 5, quantity: 1 }
  const repairs = [
    { id: 11, parts: [pads] },
    { id: 12, parts: [second, { id: 34, quantity: 1 }] },
  ]
  const ledger = { movements: [move(1, 5, 2)], otherwise: () => true }
  expect(partsToReturn(order({ servicePackages: repairs }), ledger)).toEqual({
    servicePackages: [
      { id: 11, toCancel: true, parts: [{ ...pads, returnToInventory: true }] },
      { id: 12, toCancel: true, parts: [second, { id: 34, quantity: 1 }] },
    ],
  })
  const sale = order({ serviceType: 1, serviceParts: [pads, second] })
  expect(partsToReturn(sale, ledger)).toEqual({ parts: [{ ...pads, returnToInventory: true }] })
})

test.each([
  [[4, 1], [4], [1]],
  [[1, 3], [1], [3]],
  [[2, 2, 1], [2, 1], [2]],
])('of lines with one part, of %j, those that were credited, %j, do not come back again', (all, credited, expected) => {
  const movements = [...all.map((units) => move(1, 5, units)), ...credited.map((units) => move(9, 5, units))]
  const sale = order({ serviceType: 1, serviceParts: all.map((quantity, id) => ({ id, partId: 5, quantity })) })
  const { parts } = partsToReturn(sale, { movements, otherwise: () => true })
  expect(parts!.map(({ quantity }) => quantity)).toEqual(expected)
})
