import type { Line, Repair } from '@api/models/services'
import { convertToNumber, total } from './money'

/** A repair's lines: its records once it has some, before that the lists kept in the repair itself. */
export const lines = (repair: Repair) => ({
  parts: (repair.packageParts?.length ? repair.packageParts : repair.parts) ?? [],
  masters: (repair.packageMasters?.length ? repair.packageMasters : repair.masters) ?? [],
})

export const counts = (line: Line) => !line.toDelete && !line.substract

/** The subtotal after a change of price or quantity. While one of them is missing, a typed subtotal stays. */
export function calSubtotal({ price, quantity, subtotal }: Line): number | undefined {
  if (price === 0) return 0
  return price && quantity ? convertToNumber(price) * quantity : subtotal
}

/** The price of a repair as it is edited: typed by hand, or its lines less its own discount. */
export function calculatePackPrice(repair: Repair): number {
  if (repair.manualPrice) return convertToNumber(repair.price)
  const charged = [...(repair.parts ?? []), ...(repair.masters ?? [])].filter(counts)
  const sum = charged.reduce((sum, line) => sum + convertToNumber(line.subtotal), 0)
  return total(sum, { discount: repair.discount })
}
