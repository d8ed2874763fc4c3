import type { Filter } from '@api/resource'
import type { Turn } from '@api/models/sales'

/** Of the seller's account and of the register only the names are needed. */
const named = { fields: { id: true, name: true } } as const
export const people: Filter<Turn>['include'] = [
  { relation: 'seller', scope: named },
  { relation: 'cashier', scope: named },
]
