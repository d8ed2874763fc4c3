import { expect, test, vi } from 'vitest'
import { Company } from '@api/models/accounts'
import type { Service } from '@api/models/services'
import { inPlace } from './columns'
import { usePlaces } from './places'

const STATUS = 2
const cardsAt = (places: (number | undefined)[]) =>
  inPlace(
    places.map((orderList, place) => ({ id: place + 1, status: STATUS, orderList }) as Service),
    STATUS,
  )

test('wherever a card is dropped, the next visit finds the column in that order', async () => {
  const stored = vi.spyOn(Company.services, 'updateById').mockResolvedValue({} as Service)
  const places = [undefined, 0, 1, 5]
  const columns = places.flatMap((a) => places.flatMap((b) => places.map((c) => [a, b, c, undefined])))
  for (const column of columns)
    for (const from of column.keys())
      for (const to of column.keys()) {
        const cards = cardsAt(column)
        cards.splice(to, 0, ...cards.splice(from, 1))
        const wanted = cards.map(({ id }) => id)
        stored.mockClear()
        await usePlaces()(cards, cards[to]!)
        expect(
          inPlace([...cards].reverse(), STATUS).map(({ id }) => id),
          `${column}: ${from} to ${to}`,
        ).toEqual(wanted)
        // Those below may be thousands.
        expect(stored.mock.calls.length).toBeLessThanOrEqual(to + 1)
      }
})
