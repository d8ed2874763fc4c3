import { Company } from '@api/models/accounts'
import type { Part } from '@api/models/inventory'
import { remove } from '@api/remove'
import { includes, includesAmount, useServerTable } from '@/components/tables/useServerTable'
import { useAction } from '@/core/screen/action'
import { go } from '@/core/screen/navigation'
import { ask } from '@/core/screen/questions'
import { useSteps } from '@/core/screen/steps'
import { t } from '@/core/text/language'
import { belowMinimum, copyOf } from './stock'

type Found = Promise<[field: keyof Part, ids: number[]]>
const named = (text: string) => ({ where: { name: includes(text) }, fields: { id: true } })
const idsOf = (records: { id: number }[]) => records.map(({ id }) => id)

const amount = (field: 'cost' | 'averageCost' | 'price') => (text: string) => ({ [field]: includesAmount(text) })
const filters = {
  cost: amount('cost'),
  averageCost: amount('averageCost'),
  price: amount('price'),
  partbrandName: async (text: string): Found => [
    'partbrandId',
    idsOf(await Company.partbrands({ filter: named(text) })),
  ],
  providerName: async (text: string): Found => ['providerId', idsOf(await Company.providers({ filter: named(text) }))],
  async familyName(text: string): Found {
    const links = { relation: 'parts', scope: { fields: { partId: true, partFamilyId: true } } } as const
    const families = await Company.partFamilies({ filter: { where: { name: includes(text) }, include: links } })
    return ['id', families.flatMap(({ parts = [] }) => parts.map(({ partId }) => partId))]
  },
}

/** The parts in stock, or only those below their minimum, page by page. */
export function useParts(isUnderMin: boolean) {
  const name = { fields: { id: true, name: true } } as const
  const { table, reload } = useServerTable(
    Company.parts,
    // Others cannot be below their minimum.
    isUnderMin ? { deleted: false, or: [{ min: { gt: 0 } }, { stock: { lt: 0 } }] } : { deleted: false },
    {
      include: [
        { relation: 'partbrand', scope: name },
        { relation: 'provider', scope: name },
        { relation: 'partFamilies', scope: { include: { relation: 'partFamily', scope: name } } },
      ],
      filters,
      only: isUnderMin ? belowMinimum : undefined,
    },
  )

  const { run: removePart } = useAction(
    async (part: Part) => {
      await remove('parts', part)
      await reload()
    },
    { done: 'App.Inventory.PART_DELETED' },
  )
  async function askRemoval(part: Part) {
    if (await ask({ title: part.name, text: 'ALERTS.SURE_TO_DELETE_4', icon: 'warning', danger: true }))
      await removePart(part)
  }

  const { store } = useSteps()
  const { run: duplicate } = useAction(
    async (part: Part) => {
      const { id } = await store(Company.parts, undefined, copyOf(part, t('Common.COPY')), undefined, part.id)
      await go('inventory.parts.show', { id })
    },
    { done: 'ALERTS.COPIED_PART' },
  )
  return { table, askRemoval, duplicate }
}
