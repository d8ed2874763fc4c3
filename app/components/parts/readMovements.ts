import { addDays } from 'date-fns'
import { quietly } from '@api/http'
import { Kardex, type KardexFilters } from '@api/models/inventory'
import type { Moment } from '@api/resource'
import { isUnanswered } from '@/core/screen/action'

/** What the stock ledger has since a moment. Nothing if the server refuses it: that keeps nobody from his work. */
export async function readMovements(since: Moment, filters: KardexFilters): Promise<Kardex[] | undefined> {
  // By a server whose clock is ahead, what was moved just now is from later than now.
  const date = { startDate: since, endDate: addDays(new Date(), 1) }
  return quietly(() => Kardex.getKardex({ filters: { ...filters, date } })).then(
    ({ data }) => data,
    (error) => {
      if (isUnanswered(error)) throw error
      return undefined
    },
  )
}
