import { Company } from '@api/models/accounts'
import { param } from '@/core/screen/navigation'
import { useRecord } from '@/core/screen/record'
import { withTargets } from './targets'

/** The discount of the address, with what it is given on. */
export const useDiscount = () =>
  useRecord('pos.main', () =>
    Company.posDiscount.findById({ fk: Number(param('id')), filter: { include: withTargets } }),
  )
