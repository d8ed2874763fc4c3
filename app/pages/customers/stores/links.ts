import type { Company } from '@api/models/accounts'
import type { CustomerStore } from '@api/models/customers'

/** Whether a branch of the workshop serves this branch of a fleet. */
export const servesStore = ({ companiesCustomers = [] }: Company, { id, customerId }: CustomerStore) =>
  companiesCustomers.some((link) => link.customerId === customerId && link.storeIds?.includes(id))
