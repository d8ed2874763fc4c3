import { defineAsyncComponent } from 'vue'

/** Shows or edits one repair, see there. */
export const BudgetRepair = defineAsyncComponent(() => import('./BudgetRepair.vue'))
export { useRepairs } from './useRepairs'
export type { EditedRepair } from './repairs'
