import type { Service } from '@api/models/services'
import { cents, total, vatIn } from './money'
import { debtOf } from './payments'
import { answeredRepairs, linesPrice, packagesPrice } from './price'
import { isSale } from './status'

/**
 * What the summary of an order or sale shows beside its stored price. The lines of an order belong to its repairs and
 * would count twice.
 */
export function orderTotals(order: Service) {
  const parts = linesPrice(order.serviceParts)
  const masters = linesPrice(order.serviceMasters)
  const price = order.price ?? 0
  const comesTo = (sum: number) => cents(total(sum, order)) === cents(price)
  let packages = packagesPrice(answeredRepairs(order))
  // A refused quote keeps its price: that of all its repairs, unless the customer had taken some out.
  if (order.authorized === false && !comesTo(packages + (order.labour ?? 0)))
    packages = packagesPrice(order.servicePackages ?? [])
  const lines = isSale(order) ? parts + masters : packages
  // A price that an authorisation fixed leaves the extra labour out.
  const labour = comesTo(lines) ? 0 : (order.labour ?? 0)
  const base = labour + lines
  return {
    labour,
    parts,
    masters,
    packages,
    discount: (base * (order.discount?.rate ?? 0)) / 100,
    vat: vatIn(price, order),
    rest: debtOf(order),
  }
}
