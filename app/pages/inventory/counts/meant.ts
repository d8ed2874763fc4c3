import type { Part } from '@api/models/inventory'
import { fold } from '@/components/tables/words'

export const isCode = (typed: string) => /^\d+$/.test(typed)

/** The parts that a typed text may mean: whole codes and names come before longer names. */
export function meant(typed: string, found: Part[]): Part[] {
  const text = fold(typed)
  const whole = ({ name, sku, barCode }: Part) => [barCode, sku, name].some((one) => fold(String(one ?? '')) === text)
  const exact = found.filter(whole)
  // The digits of an unknown code must not find a part that merely contains them.
  return exact.length || isCode(typed) ? exact : found.filter(({ name }) => fold(name).includes(text))
}
