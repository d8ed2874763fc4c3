import { get, post, ResourceFactory, type Moment, type Related } from '../resource'

declare module '../resource' {
  interface Models {
    Customer: Customer
    CustomerStore: CustomerStore
    CompaniesCustomers: CompaniesCustomers
    CompanyCustomer: CompanyCustomer
    CustomerApp: CustomerApp
    CustomersApps: CustomersApps
    Device: Device
  }
}

export interface Contact {
  name?: string
  /** The person's position. */
  charge?: string
  email?: string
  phone?: string
}

/** Kept for accounts in the United States. */
export interface ExtraFields {
  title?: string
  suffix?: string
  middleName?: string
  url?: string
  employeeNumber?: string
  SSN?: string
  roleCompany?: string
  typeCustomer?: string
  addressLine1?: string
  addressLine2?: string
  softwareUser?: boolean
  rebateBenefit?: boolean
}

export interface Customer extends Related<'Customer'> {
  id: number
  companyId: number
  createdAt: Moment
  deleted?: boolean
  isDemo?: boolean
  /** 1 a fleet, else a single customer. */
  customerType?: number

  name: string
  lastname?: string
  alias?: string
  email?: string
  /** Calling code of the country, without "+". */
  cellPhonePrefix?: string
  cellphone?: string
  tel1?: string
  tel2?: string
  companyName?: string
  contacts?: Contact[]
  extraFields?: ExtraFields
  customerAppId?: number | null

  /** The customer forms write a word, the invoice the tax authority's code. */
  person?: 'Fisica' | 'Moral' | '601' | '612' | ''
  rfc?: string
  razonSocial?: string
  street?: string
  noext?: string
  noint?: string
  zip?: string
  colonia?: string
  localidad?: string
  municipio?: string
  state?: string
  billingNotes?: string
  /** The customer's id at facturacom. */
  uuid_factura?: string

  /** Days; older records hold them as text, "" for none. */
  credit?: number | string | null
  creditLimit?: number | null
  /** The customer in the accounting service. */
  qbData?: { Balance?: number; [other: string]: unknown }
}

/** A branch of a fleet. */
export interface CustomerStore extends Related<'CustomerStore'> {
  id: number
  name: string
  customerId: number
}

/** An account serves a customer, of a fleet only the branches in `storeIds`. */
export interface CompaniesCustomers extends Related<'CompaniesCustomers'> {
  id: number
  companyId: number
  customerId: number
  storeIds?: number[]
}

export interface CompanyCustomer extends Related<'CompanyCustomer'> {
  id: number
  companyId: number
  customerId: number
}

/** A customer's own account in the customers' app. */
export interface CustomerApp extends Related<'CustomerApp'> {
  id: number
  /** Six digits, by which a workshop finds the account. */
  code: string
  fullName: string
  email: string
  /** Sent only, never answered. */
  password?: string
}

export interface CustomersApps extends Related<'CustomersApps'> {
  id: number
  companyId: number
  customerId: number
  customerAppId: number
}

/** A phone that receives the notifications of an account. */
export interface Device extends Related<'Device'> {
  id: number
  companyId: number
  deviceId: string
}

interface Message {
  /** Of the order, quote or appointment, not of the customer. */
  id: number
  type: 'service' | 'budget' | 'survey' | 'appointment'
  /** The address of the e-mail stands for true too. */
  types: { email?: boolean | string; sms?: boolean }
  phone?: string
  isNewPhone?: boolean
}

export const Customer = ResourceFactory('Customer')({
  sendServiceOrBudget: post<Message>('/sendServiceOrBudget'),
  getCustomerBalance: get<{ id: number }, { balance: number }>('/getCustomerBalance/:id'),
})
export const CustomerStore = ResourceFactory('CustomerStore')({})
export const CompaniesCustomers = ResourceFactory('CompaniesCustomers')({})
export const CustomerApp = ResourceFactory('CustomerApp')({
  forgotPassword: post<{ email: string }, { exists: boolean }>('/forgotPassword'),
})
export const Device = ResourceFactory('Device')({})
