import type { Provider, Supplier } from '@api/models/inventory'

/** The suppliers of the marketplace that no provider stands for yet, and the providers that stand for none of them. */
export function offeredOf(suppliers: Supplier[], providers: Provider[]) {
  const known = new Set(suppliers.map(({ id }) => id))
  const linked = new Set(providers.map(({ supplierId }) => supplierId))
  return {
    suppliers: suppliers.filter(({ id }) => !linked.has(id)),
    providers: providers.filter(({ supplierId }) => !supplierId || !known.has(supplierId)),
  }
}
