import { later } from '@/components/page/later'

/** The vehicles in the workshop; its `dashboard` form shows those that have been there longest. */
export const VehiclesOnFloorTable = later(() => import('./list/VehiclesOnFloorTable.vue'))
