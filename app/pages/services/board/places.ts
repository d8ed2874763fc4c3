import { Company } from '@api/models/accounts'
import type { Service } from '@api/models/services'

/** Stores where the cards of the board stand, one drop after the other, or the places of two would mix. */
export function usePlaces() {
  let before: Promise<unknown> = Promise.resolve()

  async function store(card: Service, place: number) {
    if (card.orderList === place) return
    await Company.services.updateById({ fk: card.id }, { orderList: place })
    card.orderList = place
  }

  /** All cards of a column, those above the one dropped too: without a place they would come last. */
  return (cards: Service[]) => {
    const storing = before.then(() => Promise.all(cards.map(store)))
    before = storing.catch(() => undefined)
    return storing
  }
}
