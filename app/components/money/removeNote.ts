import { Company } from '@api/models/accounts'
import type { PromissoryNote } from '@api/models/finance'
import { remove } from '@api/remove'
import { Overtaken } from '@/core/screen/action'

/** Deletes a note that divides a price, unless a colleague has taken or made a payment for it meanwhile. */
export async function removeNote({ id }: PromissoryNote) {
  const include = ['payments' as const, { relation: 'expenses', scope: { where: { deleted: false } } } as const]
  const now = await Company.promissoryNotes.findById({ fk: id, filter: { include } })
  if (now.payments?.length || now.expenses?.length) throw new Overtaken('App.Payments.REST_CHANGED')
  await remove('promissoryNotes', now)
}
