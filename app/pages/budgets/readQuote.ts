import { Company } from '@api/models/accounts'
import type { Budget } from '@api/models/quotes'
import type { Filter } from '@api/resource'
import { taxRate } from '@/core/account/configItems'

const content: Extract<Filter<Budget>['include'], unknown[]> = [
  ...(['budgetParts', 'budgetMasters', 'budgetPackages', 'customer', 'vehicle'] as const),
  { relation: 'service', scope: { fields: { id: true, filesPrefix: true, date: true, deleted: true } } },
]

/** A quote record with its alternatives, oldest first, or nothing if there is none. */
export async function readQuote(id: number): Promise<Budget | undefined> {
  const alternatives = {
    relation: 'childBudgets',
    scope: { where: { active: true }, include: content, order: 'id ASC' },
  } as const
  const [[quote], rate] = await Promise.all([
    Company.budgets({ filter: { where: { id }, include: [...content, alternatives], limit: 1 } }),
    taxRate(),
  ])
  for (const version of quote ? [quote, ...(quote.childBudgets ?? [])] : []) {
    // One without a rate is taxed like everything else.
    version.ivaRATE ||= rate
    // One whose order was deleted may get another.
    if (version.service?.deleted) Object.assign(version, { service: undefined, serviceId: null })
  }
  return quote
}
