import type { PartData } from '@api/models/inventory'

const components = ['aquisitionCost', 'importationCost', 'deliveryCost', 'pickingCost'] as const
export type CostComponent = (typeof components)[number]
type Priced = Pick<PartData, CostComponent | 'cost' | 'utilityPercentage'>

/** Empty fields, and those that hold no number yet, count as 0. */
const amount = (value: number | null | undefined) => Number(value) || 0

/** What a part costs until it lies on the shelf. */
export const costOf = (part: Pick<Priced, CostComponent>) =>
  components.reduce((sum, component) => sum + amount(part[component]), 0)

/** What it sells for: its cost with the profit on top. */
export const priceOf = ({ cost, utilityPercentage }: Priced) =>
  // A factor of 1.15 would make 114.99999999999999 of 100.
  amount(cost) + (amount(cost) * amount(utilityPercentage)) / 100
