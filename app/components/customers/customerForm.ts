import type { Customer, ExtraFields } from '@api/models/customers'
import { email, min, number, required } from '@/components/fields/fieldRules'
import { currentUser } from '@/core/account/session'

/** A customer while it is being typed. */
export type CustomerForm = Partial<Customer> & { extraFields: ExtraFields; creditLimit?: number }

export const newCustomer = (name = ''): CustomerForm => ({
  name,
  lastname: '',
  email: '',
  cellPhonePrefix: currentUser.country_prefix?.value ?? '',
  extraFields: { rebateBenefit: false, softwareUser: false },
})

export const customerRules = {
  name: [required],
  email: [email],
  cellphone: [required],
  creditLimit: [number, min(0)],
}
