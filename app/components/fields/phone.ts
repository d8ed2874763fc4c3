import type { Customer } from '@api/models/customers'

/** How the workshops' records hold phone numbers. */
export const PHONE_MASK = '(###)###-####'

/** A copied number without its country, which records keep apart, and without what is written behind it. */
export const nationalNumber = (copied: string) =>
  (/\d[^\p{L},;/]*/u.exec(copied)?.[0] ?? '').replace(/\D/g, '').slice(-10)

/** A number for messages: the country's prefix and the number, digits only. */
export const phoneDigits = (prefix?: string | null, number?: string | null) =>
  `${prefix ?? ''}${number ?? ''}`.replace(/\D/g, '')

/** Calls a customer. Without the country's prefix, which imported ones lack, a "+" would lead abroad. */
export const callLink = ({ cellPhonePrefix, cellphone }: Customer) =>
  `tel:${cellPhonePrefix ? '+' : ''}${phoneDigits(cellPhonePrefix, cellphone)}`
