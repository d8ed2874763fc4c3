import { Company } from '@api/models/accounts'
import type { Part } from '@api/models/inventory'
import { searchService } from '@/core/account/search'
import { currentUser } from '@/core/account/session'
import { isCode, meant } from './meant'

/** The parts in this account's inventory with exactly this code, whatever its length, or else of such a name. */
export async function findParts(typed: string): Promise<Part[]> {
  const where = { deleted: false, or: [{ barCode: typed }, { sku: typed }] }
  const coded = meant(typed, await Company.parts({ filter: { where, limit: 20 } }))
  if (coded.length || isCode(typed)) return coded
  return meant(typed, await searchService.search('part', [typed], { account: currentUser.companyId, stockOnly: true }))
}
