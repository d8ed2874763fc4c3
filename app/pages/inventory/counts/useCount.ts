import { Company } from '@api/models/accounts'
import type { ProductCount, ProductCountItem } from '@api/models/inventory'
import { remove } from '@api/remove'
import { currentUser } from '@/core/account/session'
import { useForm } from '@/core/screen/form'
import { goOn } from '@/core/screen/navigation'
import type { Steps } from '@/core/screen/steps'
import { toast } from '@/core/screen/toasts'
import { t } from '@/core/text/language'
import { trackingCode } from '@/rules/numbers'
import type { CountLine } from './countLines'

interface Draft {
  id?: number
  folio: string
  lines: CountLine[]
}

/** A count while its lines are gathered: a new one, or one that the server has. */
export function useCount(count?: ProductCount) {
  const before = (count?.productCountItems ?? []) as ProductCountItem[]
  const start: Draft = count
    ? { id: count.id, folio: count.folio, lines: before }
    : { folio: trackingCode(), lines: [] }

  async function create({ store, storeAll }: Steps): Promise<number> {
    const { folio, lines } = form.draft
    const { companyId } = currentUser
    const { id } = await store(Company.productCounts, undefined, { folio, items: lines, companyId })
    await storeAll(Company.productCountItems, lines, (line) => ({ ...line, companyId, productCountId: id }))
    return id
  }

  /** Lines that others had sent before. */
  let included: CountLine[] = []
  async function change(
    { id }: ProductCount,
    folio: string | undefined,
    { once, store, storeAll }: Steps,
  ): Promise<number> {
    const { lines } = form.draft
    const { companyId } = currentUser
    const items = { relation: 'productCountItems', scope: { fields: { id: true, partId: true } } } as const
    const now = await Company.productCounts.findById({ fk: id, filter: { include: items } })
    const standing = now.productCountItems ?? []
    /** Others count along: a part that they have added meanwhile keeps their line. */
    const theirs = await once('theirs', () =>
      Promise.resolve(standing.filter((line) => !before.some((own) => own.id === line.id)).map(({ partId }) => partId)),
    )
    if (folio !== undefined) await store(Company.productCounts, { id }, { folio })
    for (const line of standing)
      if (before.some((own) => own.id === line.id) && !lines.some((kept) => kept.id === line.id))
        await remove('productCountItems', line)
    const isTheirs = (line: CountLine) => !line.id && theirs.includes(line.partId)
    const added = lines.filter((line) => !line.id && !isTheirs(line))
    await storeAll(Company.productCountItems, added, (line) => ({ ...line, companyId, productCountId: id }))
    included = lines.filter(isTheirs)
    return id
  }

  const form = useForm<Draft, number>(start, {
    save: ({ folio }, steps) => (count ? change(count, folio, steps) : create(steps)),
    saved(id) {
      for (const { name } of included)
        toast(`${name}: ${t('ALERTS.RECORD_ALREADY_INCLUDED')}`, {
          title: 'ALERTS.REGISTRATION_INCLUDED',
          kind: 'warning',
        })
      return goOn('inventory.productCount.show', { id })
    },
    done: 'ALERTS.CREATED_REGISTER',
  })
  return form
}
