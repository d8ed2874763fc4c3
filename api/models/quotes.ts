import type { Moment, Related } from '../resource'
import type { Discount, LabourLine, PartLine, Repair } from './services'

declare module '../resource' {
  interface Models {
    Budget: Budget
    BudgetPart: BudgetPart
    BudgetMaster: BudgetMaster
    BudgetPackage: BudgetPackage
  }
}

/** A quote apart from any order. The quotes of the new-quote screen are orders with status -1. */
export interface Budget extends Related<'Budget'> {
  id: number
  companyId: number
  /** Names the quote in the link that its customer gets. */
  code: string
  customerId?: number | null
  vehicleId?: number | null
  /** The order that the quote is assigned to. */
  serviceId?: number | null
  /** The quote that this one is an alternative to. */
  masterBudgetId?: number | null
  /** false once deleted. */
  active: boolean

  /** 0 unanswered, 1 authorised, 2 rejected. */
  status: number
  statusChangedAt?: Moment
  authorizationSignature?: string | null
  validityDays?: number

  price: number
  labour?: number
  discount?: Discount
  hasIVA?: boolean
  /** Percent. */
  ivaRATE?: number
  inAdvancePayment?: number
  /** 0 amount, 1 percent. */
  advancePaymentType?: number
  partsPrice?: number
  mastersPrice?: number
  packagesPrice?: number

  createdAt: Moment
}

/** A part that the quote holds outside its repairs. */
export interface BudgetPart extends PartLine, Related<'BudgetPart'> {
  id: number
  budgetId: number
}

/** Labour that the quote holds outside its repairs. */
export interface BudgetMaster extends LabourLine, Related<'BudgetMaster'> {
  id: number
  budgetId: number
}

export interface BudgetPackage extends Repair, Related<'BudgetPackage'> {
  id: number
  budgetId: number
}
