import type { Part } from '@api/models/inventory'
import { hasCode, isCalled, looksLikeCode } from '@/components/pickers/codes'
import { fold } from '@/components/tables/words'

export const isCode = (typed: string) => /^\d+$/.test(typed)

export const knownOf = (typed: string) => (looksLikeCode(typed) ? { barCode: typed } : { name: typed })

/** The parts that a typed text may mean: whole codes and names come before longer names. */
export function meant(typed: string, found: Part[]): Part[] {
  const exact = found.filter((part) => hasCode(part, typed) || isCalled(part.name, typed))
  // The digits of an unknown code must not find a part that merely contains them.
  return exact.length || isCode(typed) ? exact : found.filter(({ name }) => fold(name).includes(fold(typed)))
}
