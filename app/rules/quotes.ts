import type { Budget } from '@api/models/quotes'
import { convertToNumber, total } from './money'
import { linesPrice, packagesPrice } from './price'

export const AUTHORIZED = 1

type Priced = Partial<Budget>

/**
 * The repairs of a quote record that its customer pays for: once it is authorised, the approved ones. The workshop
 * authorises a quote without approving any; then all count.
 */
export function acceptedRepairs({ status, budgetPackages = [] }: Priced) {
  const approved = budgetPackages.filter((repair) => repair.customerApproval)
  return status === AUTHORIZED && approved.length ? approved : budgetPackages
}

/** The sums and the price of a quote record with these of its repairs. Old ones hold lines outside their repairs too. */
export function quotePrices(quote: Priced, repairs = quote.budgetPackages ?? []) {
  const sums = {
    partsPrice: linesPrice(quote.budgetParts),
    mastersPrice: linesPrice(quote.budgetMasters),
    packagesPrice: packagesPrice(repairs),
  }
  const base = convertToNumber(quote.labour) + sums.partsPrice + sums.mastersPrice + sums.packagesPrice
  return { ...sums, price: total(base, quote) }
}

/** A quote record with the prices that it shows: what its customer has accepted, or else the price that was stored. */
export function withPrices<T extends Budget>(quote: T): T {
  const { price, ...sums } = quotePrices(quote, acceptedRepairs(quote))
  return { ...quote, ...sums, price: quote.status === AUTHORIZED ? price : quote.price }
}
