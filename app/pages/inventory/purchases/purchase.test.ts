import { expect, test } from 'vitest'
import type { Invoice, Stockentry } from '@api/models/inventory'
import type { Service } from '@api/models/services'
import { noteOfBill } from './notes'
import { offersOf, takenOf, toggle, wantedBy, type Choice } from './reservation'

test('a bill is due as many days after its purchase as the nearest midnight says', () => {
  const days = (dueDate?: string) =>
    noteOfBill({ total: 1000, createdAt: '2026-03-01T10:00:00Z', dueDate } as Invoice).days
  expect([days('2026-03-11T15:00:00Z'), days('2026-03-31T09:59:59Z'), days()]).toEqual([10, 30, 0])
})

test('no more of a purchase is reserved than there is, and no order is served twice', () => {
  const order = (no_order: string, ...quantities: number[]) =>
    ({
      no_order,
      serviceParts: quantities.map((quantity, at) => ({ id: +no_order + at, partId: 7, quantity })),
    }) as Service
  const line = (id: number, quantity: number, ...reserved: number[]) =>
    ({ id, partId: 7, quantity, service_parts: reserved.map((quantity) => ({ quantity })) }) as Stockentry
  const wanted = wantedBy([order('10', 2, 2), order('20', 1)])
  const [first, second] = offersOf([line(1, 4, 1), line(2, 5), { ...line(3, 1), partId: 8 }], wanted)
  let choice: Choice = {}
  const press = (offer = first!, part: number) => (choice = toggle(offer, wanted[part]!, choice))

  press(first, 0)
  press(first, 1)
  expect([takenOf(first!, choice), first!.exceeded]).toEqual([3, true])
  press(second, 1)
  press(first, 2)
  expect([takenOf(first!, choice), takenOf(second!, choice), first!.exceeded]).toEqual([4, 2, false])
  press(first, 0)
  expect(choice).toEqual({ 11: 2, 20: 1 })

  // 2.2 + 1.1 is 3.3000000000000003.
  const [litres] = offersOf([line(4, 3.3, 2.2)], wantedBy([order('30', 1.1)]))
  expect(toggle(litres!, litres!.wanted[0]!, {})).toEqual({ 30: 4 })
})
