import { expect, test } from 'vitest'
import type { Service } from '@api/models/services'
import { arrange, inPlace, putBack } from './columns'

const order = (id: number, fields: Partial<Service> = {}) => ({ id, status: 2, ...fields }) as Service
const ids = (orders: Service[]) => orders.map(({ id }) => id)

test('a column follows the stored places, the accepted quotes first', () => {
  const orders = [order(1), order(2, { orderList: 1 }), order(3, { orderList: 0 }), order(4, { archived: true })]
  expect(ids(inPlace(orders, 2))).toEqual([3, 2, 1])
  const quotes = [order(5, { orderList: 0 }), order(6, { orderList: 1, authorized: true })]
  expect(
    ids(
      inPlace(
        quotes.map((quote) => ({ ...quote, status: -1 })),
        -1,
      ),
    ),
  ).toEqual([6, 5])
})

test('a card that is moved follows its new neighbour, and cards that do not show stay', () => {
  const [a, b, c, d, e] = [1, 2, 3, 4, 5].map((id) => order(id)) as [Service, Service, Service, Service, Service]
  const moves: [string, Service[], number[]][] = [
    ['down', [c, d, a], [2, 3, 4, 1, 5]],
    ['up', [d, a, c], [4, 1, 2, 3, 5]],
    ['away', [a, d], [1, 2, 4, 5]],
    ['away, the last', [a, c], [1, 2, 3, 5]],
    ['not at all', [a, c, d], [1, 2, 3, 4, 5]],
  ]
  for (const [move, after, expected] of moves)
    expect(ids(arrange([a, b, c, d, e], [a, c, d], after)), move).toEqual(expected)
  expect(ids(arrange([a, b, c], [a, b], [a, b, e]))).toEqual([1, 2, 5, 3])
  expect(ids(arrange([], [], [e]))).toEqual([5])
})

test('a refused card returns to its place, whatever has moved meanwhile', () => {
  const [a, b, c, d] = [1, 2, 3, 4].map((id) => order(id)) as [Service, Service, Service, Service]
  expect(ids(putBack([a, c, d], b, [a, b, c, d]))).toEqual([1, 2, 3, 4])
  expect(ids(putBack([d, a], b, [a, b, c, d]))).toEqual([2, 4, 1])
  expect(ids(putBack([a, d], d, [a, d]))).toEqual([1, 4])
})
