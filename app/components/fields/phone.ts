/** How the workshops' records hold phone numbers. */
export const PHONE_MASK = '(###)###-####'

/** A number for messages: the country's prefix and the number, digits only. */
export const phoneDigits = (prefix?: string | null, number?: string | null) =>
  `${prefix ?? ''}${number ?? ''}`.replace(/\D/g, '')
