import { ask, tell } from '@/core/screen/questions'
import { convertToNumber } from '@/rules/money'
import { packagesPrice } from '@/rules/price'
import type { EditedRepair } from './repairs'
import type { QuoteFormState } from './useQuoteForm'

const isInvalid = ({ name, parts, masters }: EditedRepair) => !name?.trim() || !(parts?.length || masters?.length)

/**
 * Asks whether a quote may go without the repairs that say nothing, and takes those out. Answers whether it may be
 * saved: nobody quotes a price of 0.
 */
export async function dropInvalid({ record, repairs, takeOut }: QuoteFormState): Promise<boolean> {
  const invalid = repairs().filter(isInvalid)
  for (const repair of repairs()) repair.invalid = invalid.includes(repair)
  if (!invalid.length) return true

  const { labour, partsPrice, mastersPrice } = record.value!
  const besides = [labour, partsPrice, mastersPrice].some(convertToNumber)
  if (!besides && !packagesPrice(repairs().filter((repair) => !repair.invalid))) {
    await tell({ text: 'Quotations.AT_LEAST_PART_LABOUR', icon: 'warning' })
    return false
  }
  if (!(await ask({ text: 'ALERTS.TEXT', icon: 'warning' }))) return false
  for (const repair of invalid) takeOut(repair)
  return true
}
