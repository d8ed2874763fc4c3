import { Company } from '@api/models/accounts'
import { useLoad } from '@/core/screen/load'
import { go, param } from '@/core/screen/navigation'
import { tellMissing } from '@/core/screen/questions'

/** The part of the main catalogue that the address names. */
export const useEntry = () =>
  useLoad(async () => {
    const [found] = await Company.defaultParts({ filter: { where: { id: param('id') } } })
    if (found) return found
    await tellMissing()
    await go('catalogues.main')
    throw new Error('No such part')
  })
