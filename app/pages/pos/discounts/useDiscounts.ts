import { Company } from '@api/models/accounts'
import type { PosDiscount } from '@api/models/sales'
import { remove } from '@api/remove'
import { useAction } from '@/core/screen/action'
import { useLoad } from '@/core/screen/load'
import { ask } from '@/core/screen/questions'
import { kindOf, targetsOf, useLinks, withTargets } from './targets'

/** The discounts of the account, newest first. */
export function useDiscounts() {
  const discounts = useLoad(() => Company.posDiscount({ filter: { include: withTargets, order: 'id DESC' } }))
  const isActive = ({ startDate, endDate }: PosDiscount) =>
    new Date(startDate) <= new Date() && new Date() <= new Date(endDate)

  const { run: removeDiscount } = useAction(
    async (discount: PosDiscount) => {
      // The row stays until its targets are free too: a second try goes on with them.
      await remove('posDiscount', discount)
      const kind = kindOf(discount)
      if (kind !== undefined) await useLinks()(discount.id, kind, [], targetsOf(discount, kind))
      discounts.data = discounts.data?.filter(({ id }) => id !== discount.id)
    },
    { done: 'ALERTS.DISCOUNT_REMOVED' },
  )
  async function askRemoval(discount: PosDiscount) {
    const question = { title: 'ALERTS.ARE_YOU_SURE', text: 'ALERTS.REMOVE_DISCOUNT', icon: 'warning', danger: true }
    if (await ask(question as Parameters<typeof ask>[0])) await removeDiscount(discount)
  }
  return { discounts, isActive, askRemoval }
}
