import { later } from '@/components/page/later'

/** Draws a few numbers, see there. What draws it is large and comes with the first chart shown. */
export const Chart = later(() => import('./Chart.vue'))
export type { Series } from './series'
