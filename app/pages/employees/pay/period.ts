import { subDays } from 'date-fns'
import type { PromissoryNote } from '@api/models/finance'
import { formatDate } from '@/rules/dates'
import { restOf } from '@/rules/payments'

type Note = Pick<PromissoryNote, 'amount' | 'expenses'>

/** "07 dic 2026 - 13 dic 2026" */
export const periodText = ({ dueDate, days = 0 }: Pick<PromissoryNote, 'dueDate' | 'days'>) =>
  [subDays(new Date(dueDate), days), dueDate].map((day) => formatDate(day, 'dd MMM yyyy')).join(' - ')

/** What is left to pay of a period, by the payments that stand. */
export const periodRest = ({ amount, expenses }: Note) => restOf({ price: amount, payments: expenses })

/** What the note of a period says once these are its payments. Only the exact amount covers it. */
export function periodState({ amount, expenses = [] }: Note) {
  const paid = expenses.reduce((sum, payment) => sum + payment.amount, 0)
  return { paid, covered: paid === amount }
}
