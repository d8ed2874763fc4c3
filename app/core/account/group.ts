import { Company } from '@api/models/accounts'
import type { Filter } from '@api/resource'
import { currentUser } from './session'

/** The main account and its branches, each once, with the names that the screens show and what `include` asks for. */
export const groupAccounts = (include?: Filter<Company>['include']): Promise<Company[]> => {
  const id = currentUser.masterCompanyId || Company.getCurrentId()
  const fields = { id: true, email: true, companyName: true, name: true, deleted: true } as const
  return Company.find({ filter: { where: { or: [{ masterCompanyId: id }, { id }] }, fields, include } })
}
