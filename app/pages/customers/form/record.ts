import type { Contact } from '@api/models/customers'
import type { CustomerForm } from '@/components/customers/customerForm'
import { convertToNumber } from '@/rules/money'

const isFilled = (contact: Contact) => Object.values(contact).some((text) => String(text ?? '').trim())

/** What was typed, as the server keeps it: credit in days, 0 for none, and no empty contacts. */
export const asStored = ({ credit, contacts, ...typed }: Partial<CustomerForm>): Partial<CustomerForm> => ({
  ...typed,
  ...(credit !== undefined && { credit: convertToNumber(credit) }),
  ...(contacts && { contacts: contacts.filter(isFilled) }),
})
