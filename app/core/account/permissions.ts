import { findCountry } from '@/tables/countries'
import { currentUser } from './session'

/** Whether the account holds any of the keys, parted by "|". Owners hold every key, but nobody holds none. */
export function hasAccess(keys: string): boolean {
  if (!keys) return false
  return currentUser.role === 0 || keys.split('|').some((key) => currentUser.tnvrole?.permissions[key] === true)
}

/** Whether the account's country is one of the region codes, parted by ",". Owners are bound too. */
export function inCountry(regionCodes: string): boolean {
  const country = findCountry(currentUser.country)
  return country !== undefined && regionCodes.split(',').includes(country.regionCode)
}

export const isMainOwner = () => currentUser.role === 0 && currentUser.masterCompanyId === currentUser.id

export const isMainStaff = () => currentUser.role === 1 && currentUser.masterCompanyId === currentUser.companyId
