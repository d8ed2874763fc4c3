import type { FinancialTransaction } from '@api/models/finance'

/** By kind of movement, the screen of the document behind it. What is missing here has none. */
const screens: Partial<Record<number, string>> = {
  1: 'services.show',
  2: 'services.show',
  3: 'services.show',
  4: 'employees.show',
  5: 'services.show',
  6: 'inventory.invoices.show',
  8: 'services.show',
  10: 'services.show',
  11: 'services.show',
  12: 'employees.show',
  13: 'services.show',
  14: 'inventory.invoices.show',
}

/** Where the order, sale, purchase or employee is shown that moved the money. */
export function documentOf({ transactionType, documentId }: FinancialTransaction) {
  const name = screens[transactionType]
  return name && documentId ? { name, params: { id: documentId } } : undefined
}

/** Money that left the bank counts below zero. */
export const amountOf = ({ type, amount }: FinancialTransaction) => (type === 1 ? -amount : amount)
