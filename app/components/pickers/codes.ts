import type { Part } from '@api/models/inventory'
import { fold } from '@/components/tables/words'

/** Whether a part is called exactly so. Quotes are left out where names are suggested. */
export const isCalled = (name: string | undefined, typed: string) => plain(name) === plain(typed)
const plain = (text: string | undefined) => fold(String(text ?? '').replaceAll('"', '')).trim()

/** Names seldom are one word with a digit in it. */
export const looksLikeCode = (typed: string) => /^\S*\d\S*$/.test(typed)

/** Whether a part has exactly this SKU or bar code. */
export const hasCode = ({ sku, barCode }: Part, typed: string) =>
  [sku, barCode].some((code) => !!code && isCalled(String(code), typed))
