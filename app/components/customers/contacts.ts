import type { Contact } from '@api/models/customers'

/** Without the lines that stayed empty. */
export const filledContacts = (contacts: Contact[]) =>
  contacts.filter((contact) => Object.values(contact).some((text) => String(text ?? '').trim()))
