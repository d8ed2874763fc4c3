import type { Expense } from '@api/models/finance'
import { t } from '@/core/text/language'

/** What every refund of a credit memo is stored with. */
export const REFUND = 'Credit memo payment'

/** What an expense was for, in the language of whoever reads it. */
export const conceptOf = ({ concept }: Pick<Expense, 'concept'>) =>
  concept === REFUND ? t('App.CreditMemos.REFUND') : concept
