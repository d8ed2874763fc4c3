import { computed } from 'vue'
import { refuse } from '@api/http'
import { Company } from '@api/models/accounts'
import type { CreditMemo } from '@api/models/sales'
import { openDialog } from '@/core/screen/dialogs'
import { useLoad } from '@/core/screen/load'
import { goOn, param } from '@/core/screen/navigation'
import { tellMissing } from '@/core/screen/questions'
import { refunded, restOf } from '@/rules/payments'

const include = ['creditMemoParts', 'creditMemoMasters', 'customer', 'expenses'] as const

export const readMemo = async (id: number): Promise<CreditMemo | undefined> =>
  (await Company.creditMemos({ filter: { where: { id }, include: [...include] } }))[0]

/** Writes what all refunds of a memo come to, also those of colleagues. */
export async function noteRefunds(memo: CreditMemo): Promise<CreditMemo> {
  const sums = refunded(memo)
  await Company.creditMemos.updateById({ fk: memo.id }, sums)
  return { ...memo, ...sums }
}

/** What is still to be refunded of a memo. */
export const owedOf = ({ price, expenses }: CreditMemo) => restOf({ price, payments: expenses })

/** The credit memo of the address, read anew after each refund. */
export function useCreditMemo() {
  const id = Number(param('id'))
  const memo = useLoad(async () => {
    const found = await readMemo(id)
    if (!found) {
      await tellMissing()
      await goOn('credit-memos.list')
      throw refuse(404, 'No such credit memo')
    }
    // A refund may have been stored without what follows from it.
    const { payed, covered } = refunded(found)
    const isNoted = (found.payed || 0) === payed && !!found.covered === covered
    return isNoted ? found : noteRefunds(found).catch(() => ({ ...found, payed, covered }))
  })
  const rest = computed(() => (memo.data ? owedOf(memo.data) : 0))

  async function refund() {
    await openDialog(() => import('./RefundDialog.vue'), { memo: memo.data! })
    await memo.reload()
  }
  return { memo, rest, refund }
}
