import { later } from '@/components/page/later'

/** Shows or edits one repair, see there. */
export const BudgetRepair = later(() => import('./BudgetRepair.vue'))
export { bare, markDeleted, mergeRepair, prepare, renew } from './editedRepair'
/** Puts repairs together for a customer and a vehicle, see `useQuoteForm`. */
export const QuoteForm = later(() => import('./QuoteForm.vue'))
export { useQuoteForm } from './useQuoteForm'
export { storePackage } from './saveToCatalog'
export type { EditedRepair } from './repairs'
export { readPrintedQuote } from './printedQuote'
