import { Company } from '@api/models/accounts'
import type { BasePackage } from '@api/models/catalogue'
import type { Service } from '@api/models/services'
import type { Steps } from '@/core/screen/steps'
import { convertToNumber } from '@/rules/money'

/** A package with what the adviser did to it, which stays while the reception is open. */
export interface OfferedPackage {
  repair: BasePackage
  chosen: boolean
  unfolded: boolean
}

/** Those that a vehicle of this mileage is due for, the most frequent first. */
export const packagesDue = (offered: OfferedPackage[], kilometers = 0) =>
  offered
    .filter(({ repair }) => repair.periodicity < kilometers)
    .sort((a, b) => a.repair.periodicity - b.repair.periodicity)

/** A copy becomes a record of its own. */
const withoutId = <T extends { id?: number }>({ id: _, ...rest }: T) => rest

/**
 * Quotes the packages to the customer of an order. The quote gets its price last: without its repairs it would only
 * mislead. What a failed try has made is used by the next one.
 */
export async function quotePackages(order: Service, packages: BasePackage[], { store, storeAll }: Steps) {
  const { id: serviceId, customerId, vehicleId } = order
  const { id: budgetId } = await store(Company.budgets, undefined, { serviceId, customerId, vehicleId, price: 0 })
  await storeAll(Company.budgetPackages, packages, (repair) => ({
    ...withoutId(repair),
    budgetId,
    parts: repair.parts.map(withoutId),
    masters: repair.masters.map(withoutId),
  }))
  const price = packages.reduce((sum, repair) => sum + convertToNumber(repair.price), 0)
  await Company.budgets.updateById({ fk: budgetId }, { price })
}
