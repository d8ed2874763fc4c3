import type { Part, PartData } from '@api/models/inventory'
import { trueFalse } from '@/core/text/labels'
import { t } from '@/core/text/language'
import { currency } from '@/rules/money'

/** A 0 shows too. */
const measured = (value: number | null | undefined, unit: string) => (value == null ? '' : `${value}${unit}`)

export const dataOf = (part: Part) => [
  { title: 'Common.NAME', text: part.name },
  { title: 'INVENTORY.NO_PART', text: part.sku },
  { title: 'Common.DESCRIPTION', text: part.description },
  { title: 'Common.BRAND', text: part.partbrand?.name },
  { title: 'Common.SUPPLIER', text: part.provider?.name },
  { title: 'Common.MEASUREMENTTYPE', text: part.measure },
  { title: 'INVENTORY.QUALITY', text: part.quality },
  { title: 'Common.GUARANTY', text: measured(part.guarantee, ` ${t('Common.DAYS')}`) },
  { title: 'INVENTORY.ORIGINAL', text: trueFalse(part.original) },
  { title: 'INVENTORY.STORE_LOCATION', text: part.warehouseLocation },
  { title: 'PARTS_LIST.MINIMUM_IN_STORE', text: part.min },
  { title: 'PARTS_LIST.MAXIMUM_IN_STORE', text: part.max },
  { title: 'PARTS_LIST.BAR_CODE', text: part.barCode },
]

/** What people open a part for. */
export const figuresOf = (part: Part) => [
  { title: 'PARTS_LIST.SALE_PRICE', text: currency(part.price) },
  { title: 'INVENTORY.IN_STORE', text: part.stock },
  { title: 'Common.AVERAGE_COST', text: currency(part.averageCost) },
]

export const amountsOf = (part: PartData) => [
  { title: 'INVENTORY.PURCHASE_COST', text: currency(part.aquisitionCost) },
  { title: 'INVENTORY.SHIPPING_COST', text: currency(part.deliveryCost) },
  { title: 'INVENTORY.IMPORTATION_COST', text: currency(part.importationCost) },
  { title: 'INVENTORY.COLLECTION_COST', text: currency(part.pickingCost) },
  { title: 'INVENTORY.TOTAL_COST', text: currency(part.cost) },
  { title: 'PARTS_LIST.UTILITY_FOR_SALE', text: measured(part.utilityPercentage, '%') },
]

export const satKeysOf = (part: Part) => [
  { title: 'INVENTORY.PRODUCT_KEY', text: part.ClaveProdServ },
  { title: 'Common.UNIT', text: part.Unidad },
  { title: 'INVENTORY.UNIT_KEY', text: part.ClaveUnidad },
]
