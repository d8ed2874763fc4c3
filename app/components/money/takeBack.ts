import { Company } from '@api/models/accounts'
import type { Expense } from '@api/models/finance'
import { remove } from '@api/remove'
import { paidOf, refunded, restOf } from '@/rules/payments'
import { readNote } from './readNote'

const live = { where: { deleted: false } }

/** What an expense has paid is owed again, as far as nothing else pays it. */
export async function owe({ discriminator, parentExpenseId: fk, promissoryNoteId }: Expense) {
  if (discriminator === 'invoice') {
    const include = { relation: 'payments', scope: live } as const
    const { total, payments } = await Company.invoices.findById({ fk, filter: { include } })
    await Company.invoices.updateById({ fk }, { payed: !restOf({ price: total, payments }) })
  }
  if (discriminator === 'CreditMemo') {
    const memo = await Company.creditMemos.findById({ fk, filter: { include: 'expenses' } })
    await Company.creditMemos.updateById({ fk }, refunded(memo))
  }
  if (promissoryNoteId) {
    const owing = discriminator === 'invoice' ? 'invoices' : 'employees'
    const note = await readNote(owing, fk, promissoryNoteId)
    if (note) await Company.promissoryNotes.updateById({ fk: promissoryNoteId }, paidOf(note))
  }
}

/** Deletes money that has left the workshop: a purchase, a credit memo or an employee's period is owed again. */
export async function takeBack(expense: Expense) {
  const [standing] = await Company.expenses({ filter: { where: { id: expense.id }, limit: 1 } })
  // An earlier try may have got so far.
  if (standing && !standing.deleted) await remove('expenses', standing)
  await owe(expense)
}
