import type { Line, Repair } from '@api/models/services'
import { cents, convertToNumber, total, type Charges } from './money'

/** What the prices below read of an order. */
export interface PricedOrder extends Charges {
  labour?: number | null
  authorized?: boolean | null
  servicePackages?: Repair[]
}

export const packagesPrice = (repairs: Repair[]) =>
  repairs.reduce((sum, repair) => sum + convertToNumber(repair.price), 0)

/** What a sale or a quote charges for lines that belong to no repair. */
export const linesPrice = (lines: Line[] = []) =>
  lines.reduce((sum, { price, quantity }) => sum + convertToNumber(price) * convertToNumber(quantity), 0)

/** The repairs that count while an order is edited: once it is authorised, the approved ones. */
export const editedRepairs = ({ authorized, servicePackages = [] }: PricedOrder) =>
  servicePackages.filter((repair) => !repair.toDelete && (!authorized || repair.customerApproval))

/** The repairs that count on an order as it stands: once its quote is answered either way, the approved ones. */
export const answeredRepairs = ({ authorized, servicePackages = [] }: PricedOrder) =>
  servicePackages.filter((repair) => typeof authorized !== 'boolean' || repair.customerApproval)

/** The price of an order on its edit screen. */
export const editedPrice = (order: PricedOrder) =>
  total(convertToNumber(order.labour) + packagesPrice(editedRepairs(order)), order)

/** The price that an authorisation fixes: the repairs authorised, without the order's extra labour. */
export const authorizedPrice = (order: Charges, repairs: Repair[]) => total(packagesPrice(repairs), order)

/** What is bought from a provider costs so much without VAT. */
export const purchaseTotal = (lines: { quantity?: number; purchasePrice?: number }[]) =>
  cents(lines.reduce((sum, line) => sum + convertToNumber(line.purchasePrice) * convertToNumber(line.quantity), 0))

export interface PricedSale extends Charges {
  labour?: number | null
  serviceParts?: Line[]
  serviceMasters?: Line[]
}

/** What a counter sale comes to. Each line counts as price × quantity, whatever was typed over its subtotal. */
export function salePrice({ labour, serviceParts, serviceMasters, ...charges }: PricedSale) {
  const partsPrice = linesPrice(serviceParts)
  const mastersPrice = linesPrice(serviceMasters)
  return { partsPrice, mastersPrice, price: total(convertToNumber(labour) + partsPrice + mastersPrice, charges) }
}
