import { computed } from 'vue'
import { Company } from '@api/models/accounts'
import type { CreditMemo } from '@api/models/sales'
import { openDialog } from '@/core/screen/dialogs'
import { param } from '@/core/screen/navigation'
import { useRecord } from '@/core/screen/record'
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
  const memo = useRecord('credit-memos.list', async () => {
    const found = await readMemo(id)
    if (!found) return undefined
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
