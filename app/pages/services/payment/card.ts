import type { Card } from '@api/models/finance'

/** Leading digits and lengths of the brands that are taken. */
const brands: [digits: RegExp, lengths: number[]][] = [
  // Visa and Visa Electron
  [/^4/, [13, 16, 19]],
  // Mastercard
  [/^(5[1-5]|222[1-9]|22[3-9]|2[3-6]|27[01]|2720)/, [16]],
  // American Express
  [/^3[47]/, [15]],
  // Diners Club Carte Blanche and International
  [/^(30[0-5]|36|38|39)/, [14, 16]],
  // Discover
  [/^(6011|622|64[4-9]|65)/, [16, 19]],
  // JCB
  [/^35(2[89]|[3-8])/, [16]],
  // Laser
  [/^(6304|670[69]|6771)/, [16, 17, 18, 19]],
  // Maestro
  [/^(5018|5020|5038|6304|6759|676[1-3])/, [12, 13, 14, 15, 16, 17, 18, 19]],
]

/** Whether the digits agree with their last one. */
function keepsChecksum(digits: string): boolean {
  const sum = [...digits].reverse().reduce((total, digit, place) => {
    const value = Number(digit) * (place % 2 ? 2 : 1)
    return total + (value > 9 ? value - 9 : value)
  }, 0)
  return sum % 10 === 0
}

export function isCardNumber(number = ''): boolean {
  const digits = number.replace(/[\s-]/g, '')
  const isKnown = brands.some(([start, lengths]) => start.test(digits) && lengths.includes(digits.length))
  return /^\d+$/.test(digits) && isKnown && keepsChecksum(digits)
}

export const isCvc = (cvc = '') => /^\d{3,4}$/.test(cvc)

/** A card is good until the end of its last month. */
export function isExpiry({ exp_month = '', exp_year = '' }: Card, now = new Date()): boolean {
  const month = Number(exp_month)
  if (!/^\d{1,2}$/.test(exp_month) || month < 1 || month > 12 || !/^(20)?\d{2}$/.test(exp_year)) return false
  return new Date(2000 + (Number(exp_year) % 100), month, 1) > now
}
