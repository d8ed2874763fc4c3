import type { Part } from '@api/models/inventory'
import type { Column } from '@/components/tables/RecordTable.vue'
import { t } from '@/core/text/language'
import { currency } from '@/rules/money'

/** The groups that a part is in. */
export const familiesOf = ({ partFamilies = [] }: Part) => partFamilies.flatMap(({ partFamily }) => partFamily ?? [])

/** Each is called like the field that it sorts by. */
export const columnsOf = (onPhone: boolean): Column<Part>[] => [
  {
    name: 'name',
    title: 'PARTS_LIST.PART_DESCRIPTION',
    text: ({ name }) => name,
    filter: true,
    wide: true,
    card: true,
  },
  { name: 'measure', title: 'PARTS_LIST.PACKING', text: ({ measure }) => measure },
  { name: 'sku', title: 'Common.PART_NUMBER', text: ({ sku }) => sku, filter: true, card: true },
  {
    name: 'partbrandName',
    title: 'PARTS_LIST.MAKE',
    text: ({ partbrand }) => partbrand?.name ?? t('Common.ANY_F'),
    filter: true,
  },
  {
    name: 'familyName',
    title: 'INVENTORY.GROUP',
    text: (part) =>
      familiesOf(part)
        .map(({ name }) => name)
        .join(', ') || t('Common.NOT_ASSIGNED'),
    filter: true,
  },
  { name: 'cost', title: 'Common.COST', text: ({ cost }) => currency(cost), filter: true, right: true },
  {
    name: 'averageCost',
    title: 'Common.AVERAGE_COST',
    text: ({ averageCost }) => currency(averageCost),
    filter: true,
    right: true,
  },
  { name: 'price', title: 'Common.PRICE', text: ({ price }) => currency(price), filter: true, right: true, card: true },
  { name: 'guarantee', title: 'INVENTORY.GTY_IN_DAYS', text: ({ guarantee }) => guarantee, right: true },
  {
    name: 'providerName',
    title: 'PARTS_LIST.VENDOR_SUPPLIER',
    text: ({ provider }) => provider?.name ?? t('Common.ANY_M'),
    filter: true,
  },
  { name: 'stock', title: 'INVENTORY.STOCK', text: ({ stock }) => stock, right: !onPhone, card: true },
  { name: 'min', title: 'INVENTORY.MIN', text: ({ min }) => min, right: true },
  { name: 'max', title: 'INVENTORY.MAX', text: ({ max }) => max, right: true },
  { name: 'barCode', title: 'PARTS_LIST.BAR_CODE', text: ({ barCode }) => barCode },
]
