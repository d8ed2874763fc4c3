import type { Company } from '@api/models/accounts'
import { email, required, type FieldRule } from '@/components/fields/fieldRules'
import { PHONE_MASK } from '@/components/fields/phone'
import { fullName } from '@/rules/names'

type Text = 'username' | 'email' | 'name' | 'cellphone' | 'phone' | 'companyName' | 'companyShortName'
type Address = 'street' | 'localidad' | 'delegacion' | 'zip' | 'city' | 'state'
interface Field {
  field: Text | Address
  label: string
  rules?: FieldRule[]
  type?: 'email' | 'tel'
  mask?: string
  autocomplete?: string
}

/** Of every account, staff users included. */
export const ofPerson: Field[] = [
  { field: 'email', label: 'PROVIDERS_NEW.EMAIL', rules: [required, email], type: 'email', autocomplete: 'email' },
  { field: 'name', label: 'SIGN_UP.COMPLETE_NAME', rules: [required], autocomplete: 'name' },
]

export const ofWorkshop: Field[] = [
  { field: 'cellphone', label: 'Common.CELLPHONE', rules: [required], type: 'tel', mask: PHONE_MASK },
  { field: 'phone', label: 'Common.PHONE_NUMBER', rules: [required], type: 'tel' },
  { field: 'companyName', label: 'BRANCHES.WORKSHOP_NAME', rules: [required], autocomplete: 'organization' },
  { field: 'companyShortName', label: 'BRANCHES.W_SHORT_NAME', rules: [required] },
  { field: 'street', label: 'BRANCHES.STREET', rules: [required] },
  { field: 'localidad', label: 'BRANCHES.TOWN', rules: [required] },
  { field: 'delegacion', label: 'CUSTOMER_EDIT.DELEGATION' },
  { field: 'zip', label: 'KYC.P_C', rules: [required], autocomplete: 'postal-code' },
  { field: 'city', label: 'Common.CITY' },
  { field: 'state', label: 'Common.STATE_ENTITY', rules: [required] },
]

export const personOf = (account: Company) => [
  { title: 'Common.NAME', text: fullName(account) },
  { title: 'Common.USERNAME', text: account.username },
  { title: 'Common.EMAIL', text: account.email },
  { title: 'SIGN_UP.WORKSHOP_NAME', text: account.companyName },
  { title: 'BRANCHES.W_SHORT_NAME', text: account.companyShortName },
  { title: 'Common.CELLPHONE', text: account.cellphone },
  { title: 'Common.PHONE_NUMBER', text: account.phone },
]

export const addressOf = (account: Company) => [
  { title: 'BRANCHES.STREET', text: account.street },
  { title: 'BRANCHES.TOWN', text: account.localidad },
  { title: 'CUSTOMER_EDIT.DELEGATION', text: account.delegacion },
  { title: 'Common.CITY', text: account.city },
  { title: 'CUSTOMER_EDIT.STATE', text: account.state },
  { title: 'Common.COUNTRY', text: account.country },
  { title: 'KYC.P_C', text: account.zip },
]
