import { Company } from '@api/models/accounts'
import type { PosDiscount } from '@api/models/sales'
import type { HasMany } from '@api/resource'
import type { Named } from '@/components/parts/named'
import { allOf } from '@/core/screen/steps'

export interface Target {
  id: number
  name: string
  posDiscountId?: number | null
}

/** What a discount is given on, by its `type`. */
export const kinds = [
  { title: 'PARTS_LIST.GRP_FAM', all: 'Common.GRPS_FAMS', relation: 'partFamilies', of: 'families' },
  { title: 'PARTS_LIST.MAKE', all: 'Menu.BRANDS', relation: 'partbrands', of: 'brands' },
  { title: 'INVENTORY.REPAIR', all: 'Menu.SPARE_PARTS', relation: 'parts', of: 'parts' },
] as const

/** Reads a discount's targets with it, by their names alone. */
export const withTargets = kinds.map(({ of }) => ({
  relation: of,
  scope: { fields: { id: true, name: true, posDiscountId: true } },
}))

export const targetsOf = (discount: PosDiscount, kind: number): Target[] => discount[kinds[kind]!.of] ?? []

/** The kind of what is linked says more than the discount's own `type`. */
export function kindOf(discount: PosDiscount): number | undefined {
  const linked = [2, 1, 0].find((kind) => targetsOf(discount, kind).length)
  return linked ?? discount.type ?? undefined
}

const relationOf = (kind: number) => Company[kinds[kind]!.relation] as unknown as HasMany<Target>
const idsOf = (targets: Named[]) => targets.map(({ id }) => id!)

/** Which targets must be linked and which released, among those that this screen has touched. */
export function steps(touched: number[], wanted: number[], linked: number[]) {
  const [isWanted, isLinked] = [new Set(wanted), new Set(linked)]
  return {
    link: touched.filter((id) => isWanted.has(id) && !isLinked.has(id)),
    release: touched.filter((id) => !isWanted.has(id) && isLinked.has(id)),
  }
}

/**
 * Brings the links of a discount to what was chosen. Each goes out by itself, so a save may fail half-way: called again
 * it looks what stands by now and sends the rest. What others have linked or taken away meanwhile stays.
 */
export function useLinks() {
  const sent = kinds.map(() => new Set<number>())

  return async function link(
    discountId: number,
    chosenKind: number | undefined,
    chosen: Named[],
    before: Named[] = [],
  ) {
    for (const [kind, touched] of sent.entries()) {
      const [wanted, earlier] = kind === chosenKind ? [idsOf(chosen), idsOf(before)] : [[], []]
      const { link, release } = steps([...new Set([...wanted, ...earlier])], wanted, earlier)
      for (const id of [...link, ...release]) touched.add(id)
      if (!touched.size) continue

      const relation = relationOf(kind)
      const standing = await relation({ filter: { where: { posDiscountId: discountId }, fields: { id: true } } })
      const missing = steps([...touched], wanted, idsOf(standing))
      await allOf(missing.release, (fk) => relation.updateById({ fk }, { posDiscountId: null }))
      await allOf(missing.link, (fk) => relation.updateById({ fk }, { posDiscountId: discountId }))
    }
  }
}
