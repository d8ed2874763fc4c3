import { expect, test } from 'vitest'
import type { Service } from '@api/models/services'
import { arrange, inPlace } from './columns'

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

test('cards that do not show keep their neighbours when others are moved', () => {
  const [a, b, c, d, e] = [1, 2, 3, 4, 5].map((id) => order(id)) as [Service, Service, Service, Service, Service]
  const moves: [string, Service[], number[]][] = [
    ['turned round', [c, a], [3, 4, 1, 2]],
    ['one taken away', [c], [2, 3, 4]],
    ['one added', [a, e, c], [1, 2, 5, 3, 4]],
  ]
  for (const [move, after, expected] of moves) expect(ids(arrange([a, b, c, d], [a, c], after)), move).toEqual(expected)
})
