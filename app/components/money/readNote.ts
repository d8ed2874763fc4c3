import { Company } from '@api/models/accounts'
import type { PromissoryNote } from '@api/models/finance'
import type { Id } from '@api/resource'

const paid = ['payments' as const, { relation: 'expenses', scope: { where: { deleted: false } } } as const]

/** A note as it stands, with what was paid of it. A server may show it only with the order, purchase or person it is of. */
export async function readNote(
  holders: 'services' | 'invoices' | 'employees',
  holder: Id | null | undefined,
  id: number,
): Promise<PromissoryNote | undefined> {
  const notes = { relation: 'promissoryNotes' as const, scope: { where: { id }, include: paid } }
  const found = await Company[holders].findById({ fk: holder, filter: { fields: { id: true }, include: [notes] } })
  return found.promissoryNotes?.[0]
}
