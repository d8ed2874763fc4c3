import { post, ResourceFactory, type Moment, type Related } from '../resource'

declare module '../resource' {
  interface Models {
    Spayment: Spayment
    Expense: Expense
    ExpensesFamily: ExpensesFamily
    Bank: Bank
    FinancialTransaction: FinancialTransaction
    PromissoryNote: PromissoryNote
    Employee: Employee
  }
}

export interface Card {
  name?: string
  number?: string
  cvc?: string
  exp_month?: string
  exp_year?: string
}

/** A customer's payment of an order or a sale. */
export interface Spayment extends Related<'Spayment'> {
  id: number
  companyId: number
  serviceId: number
  amount: number
  paymentMethod: number
  concept?: string
  bankId?: number | null
  promissoryNoteId?: number | null
  turnId?: number | null
  employeeId?: number | null
  createdAt: Moment
  /** The payment in the accounting service. */
  qbPaymentId?: string

  // The payment complement, once it is issued.
  supplementId?: string
  supplement_uuid?: string
  installment?: number

  /** Only sent, for the accounting service to charge: nobody keeps it. */
  card?: Card
}

/** What the e-invoicing provider needs for the complement of a payment. */
export interface PaymentSupplement {
  type: 'P'
  customer: { legal_name?: string; email?: string; tax_id?: string }
  payments: {
    payment_form: string
    date: Moment
    related: { uuid: string; installment: number; last_balance: number; amount: number; currency: 'MXN' }[]
  }[]
}

export interface IssuedSupplement {
  id: string
  uuid: string
  payments: { related: { installment: number }[] }[]
}

/**
 * Money that leaves the workshop. `discriminator` and `parentExpenseId` say for what. A recurring expense has neither;
 * its payments name it in `regularExpenseId`.
 */
export interface Expense extends Related<'Expense'> {
  id: number
  companyId: number
  amount: number
  paymentMethod?: number
  concept?: string
  bankId?: number | null
  discriminator?: 'Service' | 'invoice' | 'employee' | 'Expense' | 'CreditMemo'
  parentExpenseId?: number | null
  /** Kind of the bank movement that it makes: 4 to 7. */
  transactionType?: number
  promissoryNoteId?: number | null
  regularExpenseId?: number | null
  expensesFamilyId?: number | null
  employeeId?: number | null
  isEventual?: boolean
  active?: boolean
  deleted: boolean
  createdAt: Moment
}

export interface ExpensesFamily extends Related<'ExpensesFamily'> {
  id: number
  companyId: number
  name: string
  deleted: boolean
  createdAt: Moment
}

export interface Bank extends Related<'Bank'> {
  id: number
  companyId: number
  name: string
  balance: number
  deleted: boolean
  createdAt: Moment
}

export interface FinancialTransaction extends Related<'FinancialTransaction'> {
  id: number
  bankId: number
  personId?: number
  transactionType: number
  /** 1: money left the bank. */
  type: number
  amount: number
  /** Before the movement. */
  balance: number
  documentId?: number | null
  createdAt: Moment
}

/** A part of what an order, a sale or a purchase costs, or of an employee's pay, with the day it is due. */
export interface PromissoryNote extends Related<'PromissoryNote'> {
  id: number
  companyId: number
  amount: number
  percentage?: number
  days?: number
  creditDays?: number
  dueDate: Moment
  documentId?: number | null
  /** An order and a sale are both a "Service". */
  documentDiscriminator?: 'Service' | 'Invoice'
  personId?: number | null
  personDiscriminator?: 'Customer' | 'Provider' | 'Employee'
  paid: number
  covered: boolean
  deleted: boolean
  createdAt: Moment
}

export interface Employee extends Related<'Employee'> {
  id: number
  companyId: number
  name: string
  lastname?: string
  rfc?: string
  /** For one `paymentPeriod`. */
  salary?: number
  role?: string
  paymentPeriod?: number
  active: boolean
  /** 1 a person; 2 a payee, an expense that is paid like a salary. */
  type: 1 | 2
  /** A staff user is linked to the employee. */
  assigned: boolean
  hasUser?: boolean
  deleted: boolean
  createdAt: Moment
}

export const Spayment = ResourceFactory('Spayment')({
  generatePaymentSupplement: post<{ spaymentId: number; data: PaymentSupplement }, IssuedSupplement>(
    '/generatePaymentSupplement',
  ),
})
