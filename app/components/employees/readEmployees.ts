import { Company } from '@api/models/accounts'

/** Who may be given work: neither those who have left nor people who are only paid. */
export const readEmployees = () =>
  Company.employees({
    // Nobody is marked as active unless somebody has switched it off and on again.
    filter: { where: { deleted: false, type: 1, or: [{ active: true }, { active: null }] } },
  })
