import { filledContacts } from '@/components/customers/contacts'
import type { CustomerForm } from '@/components/customers/customerForm'
import { convertToNumber } from '@/rules/money'

/** What was typed, as the server keeps it: credit in days, 0 for none, and no empty contacts. */
export const asStored = ({ credit, contacts, ...typed }: Partial<CustomerForm>): Partial<CustomerForm> => ({
  ...typed,
  ...(credit !== undefined && { credit: convertToNumber(credit) }),
  ...(contacts && { contacts: filledContacts(contacts) }),
})
