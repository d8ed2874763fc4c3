import { differenceInMilliseconds, milliseconds } from 'date-fns'
import type { PromissoryNote } from '@api/models/finance'
import type { Invoice } from '@api/models/inventory'

/** Whose a note of this purchase is. */
export const ownerOf = ({ id, providerId }: Invoice) =>
  ({
    documentId: id,
    documentDiscriminator: 'Invoice',
    personId: providerId,
    personDiscriminator: 'Provider',
  }) as const satisfies Partial<PromissoryNote>

/** The note for the whole of a purchase that becomes a bill. Its hours were chosen by nobody: they round to days. */
export function noteOfBill(invoice: Invoice) {
  const dueDate = invoice.dueDate ?? invoice.createdAt
  const days = Math.round(
    differenceInMilliseconds(new Date(dueDate), new Date(invoice.createdAt)) / milliseconds({ days: 1 }),
  )
  return { ...ownerOf(invoice), days, dueDate, percentage: 100, amount: invoice.total }
}

/** The note for a purchase that is payable now that it has arrived. */
export const noteOfDelivery = (invoice: Invoice, now = new Date()) => ({
  ...ownerOf(invoice),
  days: 0,
  dueDate: now,
  percentage: 100,
  amount: invoice.total,
})
