import { Company } from '@api/models/accounts'

/** Who may be given work: neither those who have left nor people who are only paid. */
export const readEmployees = () => Company.employees({ filter: { where: { deleted: false, active: true, type: 1 } } })
