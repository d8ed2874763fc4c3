import { later } from '@/components/page/later'

/** Shows or edits one repair, see there. */
export const BudgetRepair = later(() => import('./BudgetRepair.vue'))
export { useRepairs } from './useRepairs'
export { storePackage } from './saveToCatalog'
export type { EditedRepair } from './repairs'
