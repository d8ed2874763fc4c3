import type { View } from '@/components/page/PageHeader.vue'

/** Branches and the zones that group them. */
export const views: View[] = [
  { title: 'Menu.BRANCHES', state: 'workshops.list', keys: 'workshops' },
  { title: 'Common.ZONES', state: 'zones.list', keys: 'zones_view' },
]
