import type { Moment, Related } from '../resource'
import type { LabourLine, PartLine } from './services'

declare module '../resource' {
  interface Models {
    PosCashier: PosCashier
    Turn: Turn
    PosDiscount: PosDiscount
    PosAuthCode: PosAuthCode
    PosVerificationCode: PosVerificationCode
    CreditMemo: CreditMemo
    CreditMemoPart: CreditMemoPart
    CreditMemoMaster: CreditMemoMaster
  }
}

/** A cash register. */
export interface PosCashier extends Related<'PosCashier'> {
  id: number
  companyId: number
  name: string
  deleted: boolean
  createdAt: Moment
}

export interface CashCount {
  label: string
  /** Of one coin or note. */
  value: number
  qty: number
}

/** A seller's shift on a register. The selling terminal writes it. */
export interface Turn extends Related<'Turn'> {
  id: number
  companyId: number
  sellerId: number
  cashierId: number
  /** 0 open, 1 closed. */
  status: number
  loginDate: Moment
  logoutDate?: Moment | null
  startCash: number
  startCashDetail?: CashCount[]
  /** What the seller counted at the end; `mustEndCash` is what should have been there. */
  endRealCash?: number
  endCashDetail?: CashCount[]
  mustEndCash?: number
  exceedingAmount?: number
  missingAmount?: number
}

/** A discount on the families, brands or parts whose `posDiscountId` names it. */
export interface PosDiscount extends Related<'PosDiscount'> {
  id: number
  companyId: number
  name: string
  percentage: number
  startDate: Moment
  endDate: Moment
  /** 0 families, 1 brands, 2 parts. */
  type?: number
  createdAt: Moment
}

export interface PosAuthCode extends Related<'PosAuthCode'> {
  id: number
}

export interface PosVerificationCode extends Related<'PosVerificationCode'> {
  id: number
}

/** Goods and work that a customer gives back. */
export interface CreditMemo extends Related<'CreditMemo'> {
  id: number
  companyId: number
  /** The order or sale that the lines come from; null when they were typed. */
  serviceId: number | null
  customerId: number
  price: number
  /** Refunded so far. */
  payed: number
  covered: boolean
  date: Moment
  deleted: boolean
  createdAt: Moment
}

export interface CreditMemoPart extends PartLine, Related<'CreditMemoPart'> {
  id: number
  creditMemoId: number
}

export interface CreditMemoMaster extends LabourLine, Related<'CreditMemoMaster'> {
  id: number
  creditMemoId: number
  /** Of a typed line; a line of an order has a `description`. */
  name?: string
}
