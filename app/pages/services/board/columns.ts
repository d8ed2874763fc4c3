import type { StatusEntry } from '@api/models/accounts'
import type { Service } from '@api/models/services'
import { QUOTE } from '@/rules/status'

export interface Column {
  /** Status of its orders. */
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
    .filter((order) => order.status === status && !order.archived && !order.deleted)
    .sort((a, b) => place(a) - place(b) || a.id - b.id)
  return status === QUOTE ? cards.sort((a, b) => answered(b) - answered(a)) : cards
}

/** The one card that was added, taken away or moved. */
function movedCard(before: Service[], after: Service[]) {
  const place = before.findIndex((card, index) => card !== after[index])
  const [was, next] = before.slice(place)
  const added = after.find((card) => !before.includes(card))
  return added ?? (after.length < before.length || after[place] === next ? was : after[place])
}

/** The column after one of its visible cards was dragged: it follows its new neighbour, and all others stay. */
export function arrange(column: Service[], before: Service[], after: Service[]): Service[] {
  const moved = movedCard(before, after)
  if (!moved) return column
  const others = column.filter((card) => card !== moved)
  const at = after.indexOf(moved)
  if (at < 0) return others
  const place = at ? others.indexOf(after[at - 1]!) + 1 : Math.max(0, others.indexOf(after[1]!))
  return [...others.slice(0, place), moved, ...others.slice(place)]
}

/** The column with a card again where it stood before, whatever else has moved since. */
export function putBack(column: Service[], card: Service, before: Service[]): Service[] {
  const others = column.filter(({ id }) => id !== card.id)
  const below = before.slice(before.findIndex(({ id }) => id === card.id) + 1).map(({ id }) => id)
  const next = others.findIndex(({ id }) => below.includes(id))
  const place = next < 0 ? others.length : next
  return [...others.slice(0, place), card, ...others.slice(place)]
}
