import { Company } from '@api/models/accounts'
import { useLoad } from '@/core/screen/load'
import { param } from '@/core/screen/navigation'
import { withTargets } from './targets'

/** The discount of the address, with what it is given on. */
export const useDiscount = () =>
  useLoad(() => Company.posDiscount.findById({ fk: Number(param('id')), filter: { include: withTargets } }))
