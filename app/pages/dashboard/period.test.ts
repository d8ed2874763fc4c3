import { expect, test } from 'vitest'
import { barsOf, boundsOf, slicesOf } from './period'

const entry = (id: number, description: string) => ({ id, description, show: true, order: id })
const order = (status: number, ...date: [number, number, number, number?, number?]) => ({
  status,
  date: new Date(...date).toISOString(),
})

test('a range is asked for in whole days, whose bounds do not count themselves', () => {
  const range = { startDate: new Date(2026, 11, 1), endDate: new Date(2026, 11, 1, 9) }
  expect(boundsOf(range)).toEqual({
    startDate: new Date(2026, 10, 30, 23, 59, 59, 999),
    endDate: new Date(2026, 11, 2),
  })
  expect(barsOf([], range)).toEqual({ labels: ['01-12'], values: [0] })
})

test('quotes and hidden statuses belong to no slice, and an added status has no colour of its own', () => {
  const orders = [0, 0, 1, -1, 7, 9].map((status) => order(status, 2026, 11, 1, 8))
  const slices = slicesOf(orders, [entry(0, 'Recibido'), entry(1, 'Autorizado'), entry(7, 'Lavado')])
  expect(slices).toEqual({
    labels: ['Recibido', 'Autorizado', 'Lavado'],
    values: [2, 1, 1],
    colours: ['#00a3d8', '#F4E30C', undefined],
  })
})

test('there is a bar for each day of a range that spans two months', () => {
  const orders = [
    order(0, 2025, 11, 31, 23, 59),
    order(0, 2026, 0, 1, 0, 1),
    order(4, 2026, 0, 1, 18),
    order(0, 2026, 0, 3),
  ]
  const range = { startDate: new Date(2025, 11, 31), endDate: new Date(2026, 0, 3, 23, 59) }
  expect(barsOf(orders, range)).toEqual({ labels: ['31-12', '01-1', '02-1', '03-1'], values: [1, 2, 0, 0] })
})
