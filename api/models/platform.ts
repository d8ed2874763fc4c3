import { get, post, ResourceFactory, type Moment, type Related } from '../resource'
import type { LegalData, Organization } from './accounts'
import type { Service } from './services'

/** A model that only answers calls, or whose records no screen touches. */
interface Unseen {
  id: number
}

declare module '../resource' {
  interface Models {
    ConfigData: ConfigData
    Prospect: Prospect
    Report: Unseen
    Container: Unseen
    Facturapi: Unseen
    Intuit: Unseen
    Cron: Unseen
    Migration: Unseen
    Account: Unseen
    LinkUser: Unseen
    Document: Unseen
    Question: Unseen
    Answer: Unseen
  }
}

/** A setting of an account, kept under its `configType`. */
export interface ConfigData extends Related<'ConfigData'> {
  id: number
  companyId: number
  configType: string
  data: unknown
}

/** A workshop that asks to be called before it has an account. */
export interface Prospect extends Related<'Prospect'> {
  id: number
  name: string
  lastname: string
  email: string
  cellphone: string
  phone: string
  companyName: string
  companyShortName: string
  zip: string
  street?: string
  localidad?: string
  delegacion?: string
  city?: string
  state?: string
  country: string
  /** "1" cars, "2" motorcycles. */
  companyType?: string
  kyc: ProspectAnswers
  sellerCode?: string
}

export interface ProspectAnswers {
  techniciansQty?: number
  managersQty?: string
  monthlyServices?: number
  howDoWeKnow?: string
  rampsQty?: number
  /** Square metres. */
  workshopArea?: number
}

export interface Range {
  startDate: Moment
  endDate: Moment
}

interface BalanceLine {
  total: number
  payed: number
  balance: number
  date: Moment
  dueDate: Moment
  /** To the due date, or since then when `expired`. */
  diffDays: number
  expired: boolean
  covered: boolean
}

export interface ReceivableLine extends BalanceLine {
  /** "Common.SERVICE", else a sale. */
  serviceType: string
  serviceId: number
}

export interface PayableLine extends BalanceLine {
  /** "Credit Memo", else a key that names a purchase or an employee's payable. */
  type: string
  persona?: { name?: string }
  /** Of the purchase, or of the credit memo. */
  invoiceId: number
}

/** Families and concepts are texts or keys of the dictionaries. */
export interface MoneyMovement {
  /** "BALANCE.INCOME" for money in, "Common.Expense" or "Costo" for money out. */
  transactionType: string
  transactionType_i18n: string
  family1?: string
  family2?: string
  concept1?: string
  concept2?: string
  date: Moment
  amount: number
}

export interface Balance {
  receivable: { allReceivable: number; allReceived: number; balance: number; lines: ReceivableLine[] }
  payable: { allPayable: number; allPayed: number; balance: number; lines: PayableLine[] }
  movements: { lines: MoneyMovement[] }
}

/** A line of an order or sale, with who sold and who did it. */
export interface CommissionRow {
  Company: string
  Adviser: string
  Technical: string
  Class: string
  Description: string
  Service: string
  Quantity: number
  Price: number
  Cost: number
  TABULATED_HOURS: number
  Real_Worked: number
  date?: Moment
}

export interface IncomeStatement {
  services: number
  sold: number
  discounted: number
  costs: number
  profited: number
}

/** What a pivot table shows. "Measures" stands for the measures themselves. */
export interface PivotLayout {
  rows?: { uniqueName: string }[]
  columns?: { uniqueName: string }[]
  measures?: { uniqueName: string; aggregation: string }[]
}

export interface WorkshopStatus {
  counts: Record<string, { status: string; count: number }>
  services: (Service & { statusObj?: { description: string } })[]
}

export const Report = ResourceFactory('Report')({
  getBalance: post<Range, Balance>('/getBalance'),
  /** A single row may come bare. */
  getSalesComission: post<Range, { data: CommissionRow[] } | (CommissionRow & { data?: undefined })>(
    '/getSalesComission',
  ),
  statementOfIncome: post<Range, IncomeStatement>('/statementOfIncome'),
  dynamicReportSlices: post<void, { dynamicReportSlices: { stores: PivotLayout; employees: PivotLayout } }>(
    '/dynamicReportSlices',
  ),
  servicesStatus: post<Range, WorkshopStatus>('/servicesStatus'),
})

export const ConfigData = ResourceFactory('ConfigData')({
  /** The contract, as HTML, of accounts that have written none of their own. */
  getAdhesionContract: get<void, { contract: string }>('/getAdhesionContract'),
})

export const Facturapi = ResourceFactory('Facturapi')({
  createOrUpdateOrganization: post<LegalData, Organization>('/createOrUpdateOrganization'),
})

export const Intuit = ResourceFactory('Intuit')({
  /** The page on which the owner connects the account. */
  authUri: post<void, { url: string }>('/authUri'),
  syncCustomers: post('/syncCustomers'),
  syncVendors: post('/syncVendors'),
  syncParts: post('/syncParts'),
  getCompanyInfo: post('/getCompanyInfo'),
})

export const Prospect = ResourceFactory('Prospect')({})
