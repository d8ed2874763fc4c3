import { endOfDay, startOfDay } from 'date-fns'
import { Company } from '@api/models/accounts'
import type { PosDiscount } from '@api/models/sales'
import type { Moment } from '@api/resource'
import type { Named } from '@/components/parts/named'
import { useForm } from '@/core/screen/form'
import { goOn } from '@/core/screen/navigation'
import { kindOf, targetsOf, useLinks } from './targets'

export interface DiscountDraft {
  id?: number
  name: string
  percentage?: number
  startDate?: Moment | null
  endDate?: Moment | null
  type?: number
  targets: Named[]
}

const named = ({ id, name }: Named): Named => ({ id, name })
function targets(discount: PosDiscount): Named[] {
  const kind = kindOf(discount)
  return kind === undefined ? [] : targetsOf(discount, kind).map(named)
}
function draftOf(discount?: PosDiscount): DiscountDraft {
  if (!discount) return { name: '', startDate: new Date(), endDate: new Date(), targets: [] }
  const { id, name, percentage, startDate, endDate } = discount
  return { id, name, percentage, startDate, endDate, type: kindOf(discount), targets: targets(discount) }
}

/** What of it is the discount's own. Its days count whole: one for a single day would never apply. */
export const fieldsOf = ({ targets: _, startDate, endDate, ...fields }: Partial<DiscountDraft>) => ({
  ...fields,
  ...(startDate && { startDate: startOfDay(new Date(startDate)) }),
  ...(endDate && { endDate: endOfDay(new Date(endDate)) }),
})

/** A discount while it is made, or edited once it has been read. */
export function useDiscountForm(done: string, read: () => PosDiscount | undefined = () => undefined) {
  const link = useLinks()
  const form = useForm<DiscountDraft, PosDiscount>(() => draftOf(read()), {
    async save(changes, { store }) {
      const before = read()
      const discount = await store(Company.posDiscount, before, fieldsOf(changes))
      await link(discount.id, form.draft.type, form.draft.targets, before && targets(before))
      return discount
    },
    saved: ({ id }) => goOn('posDiscount.show', { id }),
    done,
  })
  return form
}
