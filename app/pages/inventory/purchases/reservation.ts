import type { Stockentry } from '@api/models/inventory'
import type { Service } from '@api/models/services'
import { convertToNumber } from '@/rules/money'
import { units } from '@/rules/numbers'

/** A part that an open order needs and nobody has reserved yet. */
export interface Wanted {
  id: number
  partId?: number | null
  quantity: number
  order?: string
}
/** A line of a purchase, and the orders that it could serve. */
export interface Offer {
  /** The line's id. */
  id: number
  name?: string
  quantity: number
  /** For orders that had their part reserved before. */
  reserved: number
  wanted: Wanted[]
  /** More was asked for than there is. */
  exceeded?: boolean
}
/** The purchase line chosen for each wanted part, by their ids. */
export type Choice = Record<number, number>

const sum = (parts: { quantity?: number | string | null }[] = []) =>
  units(parts.reduce((total, { quantity }) => total + convertToNumber(quantity), 0))

/** How much of a purchase line is reserved for orders. */
export const reservedOf = ({ service_parts }: Stockentry) => sum(service_parts)

/** The parts that these orders still wait for. */
export const wantedBy = (orders: Service[]): Wanted[] =>
  orders.flatMap(({ no_order, serviceParts = [] }) =>
    serviceParts
      .filter(({ stockentryId }) => !stockentryId)
      .map(({ id, partId, quantity }) => ({ id, partId, quantity: convertToNumber(quantity), order: no_order })),
  )

/** Which lines of a purchase open orders wait for. */
export const offersOf = (lines: Stockentry[], wanted: Wanted[]): Offer[] =>
  lines
    .map((line) => ({
      id: line.id,
      name: line.part?.name,
      quantity: convertToNumber(line.quantity),
      reserved: reservedOf(line),
      wanted: wanted.filter(({ partId }) => partId === line.partId),
    }))
    .filter((offer) => offer.wanted.length)

/** What of a line is reserved, with what has been chosen just now. */
export const takenOf = ({ id, reserved, wanted }: Offer, choice: Choice) =>
  units(reserved + sum(wanted.filter((part) => choice[part.id] === id)))

/** Chooses a line for a part, or takes that back. Nothing is chosen beyond what has been bought. */
export function toggle(offer: Offer, part: Wanted, choice: Choice): Choice {
  const { [part.id]: chosen, ...others } = choice
  offer.exceeded = false
  if (chosen === offer.id) return others
  offer.exceeded = units(takenOf(offer, others) + part.quantity) > offer.quantity
  return offer.exceeded ? choice : { ...others, [part.id]: offer.id }
}
