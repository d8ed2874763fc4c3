import type { View } from '@/components/page/PageHeader.vue'

/** What the parts list shares its heading with. */
export const views: View[] = [
  { title: 'Menu.SPARE_PARTS', state: 'inventory.parts.list', keys: 'inventory_parts_list' },
  { title: 'Menu.BRANDS', state: 'inventory.brands.list', keys: 'inventory_brands_list', within: 'inventory.brands' },
  { title: 'Common.FAMILIES', state: 'inventory.families', keys: 'inventory_families' },
]
