import { Company } from '@api/models/accounts'
import { param } from '@/core/screen/navigation'
import { useRecord } from '@/core/screen/record'

/** The part of the main catalogue that the address names. */
export const useEntry = () =>
  useRecord('catalogues.main', async () => {
    const [found] = await Company.defaultParts({ filter: { where: { id: param('id') } } })
    return found
  })
