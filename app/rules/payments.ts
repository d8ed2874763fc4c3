import { addDays } from 'date-fns'
import type { PromissoryNote } from '@api/models/finance'
import type { Service } from '@api/models/services'
import { convertToNumber } from './money'

type Answer = Pick<Service, 'id' | 'customerId' | 'price' | 'orderType'>

/** The promissory note for the whole price of an order or sale, due after the customer's credit days. */
export function orderNote(order: Answer, credit?: string | number | null, now = new Date()) {
  const days = convertToNumber(credit) || 0
  return {
    days,
    percentage: 100,
    dueDate: addDays(now, days),
    documentId: order.id,
    documentDiscriminator: 'Service',
    personId: order.customerId,
    personDiscriminator: 'Customer',
    amount: order.price,
  } as const satisfies Partial<PromissoryNote>
}

/** Warranties and returns are not owed for. */
export const hasNote = ({ orderType }: Pick<Service, 'orderType'>) => orderType === 1 || orderType === 4

/**
 * What saving an order's edit screen does to its notes. The only one follows the new price; of several none does, since
 * the workshop has divided the sum itself. An order authorised by this very save gets its first one.
 */
export function noteAfterEdit(
  order: Answer,
  notes: PromissoryNote[],
  authorizedNow: boolean,
  credit?: string | number | null,
  now?: Date,
) {
  const [note, ...others] = notes.filter(({ deleted }) => !deleted)
  if (note) return others.length ? {} : { update: { id: note.id, amount: order.price } }
  return authorizedNow && hasNote(order) ? { create: orderNote(order, credit, now) } : {}
}
