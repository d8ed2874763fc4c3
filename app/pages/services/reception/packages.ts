import { Company } from '@api/models/accounts'
import type { BasePackage } from '@api/models/catalogue'
import type { Service } from '@api/models/services'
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

/** Quotes the packages to the customer of an order. */
export async function quotePackages({ id: serviceId, customerId, vehicleId }: Service, packages: BasePackage[]) {
  const price = packages.reduce((sum, repair) => sum + convertToNumber(repair.price), 0)
  const { id: budgetId } = await Company.budgets.create({ serviceId, customerId, vehicleId, price })
  const repairs = packages.map((repair) => ({
    ...withoutId(repair),
    budgetId,
    parts: repair.parts.map(withoutId),
    masters: repair.masters.map(withoutId),
  }))
  try {
    await Company.budgetPackages.createMany(repairs)
  } catch (error) {
    // A price without its repairs would only mislead.
    await Company.budgets.updateById({ fk: budgetId }, { active: false }).catch(() => undefined)
    throw error
  }
}
