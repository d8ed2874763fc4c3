import type { PromissoryNote } from '@api/models/finance'
import { remove } from '@api/remove'
import { Overtaken } from '@/core/screen/action'
import { readNote } from './readNote'

/** Deletes a note that divides a price, unless a colleague has taken or made a payment for it meanwhile. */
export async function removeNote({ id, documentDiscriminator, documentId }: PromissoryNote) {
  const now = await readNote(documentDiscriminator === 'Invoice' ? 'invoices' : 'services', documentId, id)
  if (now?.payments?.length || now?.expenses?.length) throw new Overtaken('App.Payments.REST_CHANGED')
  await remove('promissoryNotes', { id })
}
