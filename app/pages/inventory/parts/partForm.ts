import type { PartData } from '@api/models/inventory'
import type { Named } from '@/components/parts/named'
import { t } from '@/core/text/language'
import { convertToNumber } from '@/rules/money'
import { costOf } from '@/rules/parts'
import { PART_MEASURES, PART_QUALITIES } from '@/tables/codes'

/** A part, of the inventory or of the main catalogue, as its form holds it. */
export interface PartForm extends Partial<Omit<PartData, 'brand'>> {
  stock?: number
  brand: Named | null
  provider: Named | null
  families: Named[]
}

/** What others know of a part: a line of an order, an entry of the main catalogue, a code that was scanned. */
export interface KnownPart extends Partial<Omit<PartData, 'cost' | 'price'>> {
  provider?: string | null
  /** May be written as an amount. */
  cost?: number | string
  price?: number | string
}

export const blankPart = (): PartForm => ({
  name: '',
  brand: null,
  provider: null,
  families: [],
  measure: t(PART_MEASURES[0]!),
  guarantee: 0,
  original: true,
  aquisitionCost: 0,
  importationCost: 0,
  deliveryCost: 0,
  pickingCost: 0,
  cost: 0,
  utilityPercentage: 0,
  price: 0,
})

const shared = [
  ...(['name', 'sku', 'description', 'barCode', 'measure', 'quality', 'guarantee', 'original'] as const),
  ...(['warehouseLocation', 'ClaveProdServ', 'ClaveUnidad', 'Unidad', 'utilityPercentage'] as const),
  ...(['aquisitionCost', 'importationCost', 'deliveryCost', 'pickingCost'] as const),
]

/** What every part has, filled into the record itself: a line of an order says then what its part says. */
export function complete(known: KnownPart) {
  known.cost = convertToNumber(known.cost) || 0
  known.price = convertToNumber(known.price) || 0
  known.guarantee ||= 0
  known.quality ||= t(PART_QUALITIES[0]!)
  known.measure ||= t(PART_MEASURES[0]!)
}

/** The fields of a part that somebody else has filled in; what else their record holds is none of the part's. */
export function fromKnown(known: KnownPart): Partial<PartForm> {
  const filled = shared.filter((field) => known[field] !== undefined && known[field] !== null && known[field] !== '')
  const { brand, provider } = known
  const cost = convertToNumber(known.cost) || 0
  return {
    // Whoever knows the whole cost alone means the purchase price.
    ...(!costOf(known) && { aquisitionCost: cost }),
    ...Object.fromEntries(filled.map((field) => [field, known[field]])),
    cost,
    price: convertToNumber(known.price) || 0,
    brand: brand ? { name: brand } : null,
    provider: provider ? { name: provider } : null,
  }
}
