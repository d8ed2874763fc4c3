import { CompaniesCustomers, type Customer } from '@api/models/customers'
import type { Vehicle } from '@api/models/vehicles'
import { currentUser } from '@/core/account/session'

export const isBranchOwner = () => currentUser.role === 0 && currentUser.masterCompanyId !== currentUser.id

/** The branches of fleets that this account serves. Only the owner of a branch is bound to them. */
export async function readServed(): Promise<Set<number> | undefined> {
  if (!isBranchOwner()) return undefined
  const links = await CompaniesCustomers.find({ filter: { where: { companyId: currentUser.companyId } } })
  return new Set(links.flatMap(({ storeIds = [] }) => storeIds))
}

/** Which vehicles of a customer the account sees: of a fleet those of the branches served, of anybody else all. */
export const seenVehicles = ({ customerType, vehicles = [] }: Customer, served?: Set<number>): Vehicle[] =>
  served && customerType === 1 ? vehicles.filter(({ storeId }) => served.has(storeId!)) : vehicles
