import type { Expense } from '@api/models/finance'

type Grouped = Pick<Expense, 'discriminator'> & { expensesFamily?: { name: string } }

/** What an expense is listed under: its family, else what it has paid. */
export function groupOf({ expensesFamily, discriminator }: Grouped): string {
  if (expensesFamily) return expensesFamily.name
  if (discriminator === 'Service') return 'Gasto de servicio'
  return discriminator === 'invoice' ? 'Pago a compra' : 'Sin grupo'
}
