import type { StatusEntry } from '@api/models/accounts'
import type { Service } from '@api/models/services'

export interface Column {
  /** Status of its orders: -1 for the quotes. */
  id: number
  title: string
  /** The entry of the workshop's status list; the quotes have none. */
  entry?: StatusEntry
  cards: Service[]
  /** How many cards show before "see more". */
  limit: number
}

const place = ({ orderList }: Service) => orderList ?? Infinity
const answered = ({ authorized }: Service) => Number(authorized === true)

/** The orders of a column from top to bottom; among the quotes those that were accepted come first. */
export function inPlace(orders: Service[], status: number): Service[] {
  const cards = orders
    .filter((order) => order.status === status && !order.archived)
    .sort((a, b) => place(a) - place(b) || a.id - b.id)
  return status === -1 ? cards.sort((a, b) => answered(b) - answered(a)) : cards
}

/** The column after its visible cards were moved: hidden cards stay behind the one they followed. */
export function arrange(column: Service[], before: Service[], after: Service[]): Service[] {
  const hidden = new Map<Service | undefined, Service[]>()
  let last: Service | undefined
  for (const card of column) {
    if (!before.includes(card)) hidden.set(last, [...(hidden.get(last) ?? []), card])
    else if (after.includes(card)) last = card
  }
  return [undefined, ...after].flatMap((card) => [...(card ? [card] : []), ...(hidden.get(card) ?? [])])
}
