import type { Service } from '@api/models/services'
import { cents, total, vatIn } from './money'
import { answeredRepairs, linesPrice, packagesPrice } from './price'
import { isSale } from './status'

/**
 * What the summary of an order or sale shows beside its stored price. The lines of an order belong to its repairs and
 * would count twice.
 */
export function orderTotals(order: Service) {
  const parts = linesPrice(order.serviceParts)
  const masters = linesPrice(order.serviceMasters)
  const packages = packagesPrice(answeredRepairs(order))
  const price = order.price ?? 0
  const lines = isSale(order) ? parts + masters : packages
  // A price that an authorisation fixed leaves the extra labour out.
  const isCharged = cents(total(lines, order)) !== cents(price)
  const labour = isCharged ? (order.labour ?? 0) : 0
  const base = labour + lines
  return {
    labour,
    parts,
    masters,
    packages,
    discount: (base * (order.discount?.rate ?? 0)) / 100,
    vat: vatIn(price, order),
    rest: price - (order.payed ?? 0),
  }
}
