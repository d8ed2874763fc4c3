import { serverClock } from '@api/http'
import { Company } from '@api/models/accounts'
import type { Budget, BudgetPackage } from '@api/models/quotes'
import { all, useSteps, type Steps } from '@/core/screen/steps'

/** What a quote record is read with, and what the server gives each one itself. */
const others = [
  ...['id', 'code', 'customer', 'vehicle', 'service'],
  ...['childBudgets', 'budgetParts', 'budgetMasters', 'budgetPackages'],
]
const fieldsOf = (quote: Budget): Partial<Budget> =>
  Object.fromEntries(Object.entries(quote).filter(([field]) => !others.includes(field)))

/**
 * Copies quote records, with `changes` to the record and to its repairs. A copy shows nowhere before it is whole, and a
 * repeated try goes on with what the last one has made.
 */
export function useCopies() {
  let begun: { key: string; quote: Budget; createdAt: string; steps: Steps } | undefined

  return async (
    wanted: Budget,
    changes: Partial<Record<keyof Budget, unknown>>,
    repairChanges: Partial<BudgetPackage> = {},
  ): Promise<Budget> => {
    const key = `${wanted.id} ${wanted.childBudgets?.length}`
    const createdAt = new Date(serverClock().now).toISOString()
    if (begun?.key !== key) begun = { key, quote: wanted, createdAt, steps: useSteps() }

    const { quote, steps } = begun
    const fresh = { authorizationSignature: null, createdAt: begun.createdAt }
    const fields = { ...fieldsOf(quote), ...changes, ...fresh, active: false } as Partial<Budget>
    const { id: budgetId } = await steps.store(Company.budgets, undefined, fields)
    const copied = { id: undefined, budgetId, createdAt: begun.createdAt }
    await all([
      steps.storeAll(Company.budgetPart, quote.budgetParts ?? [], (line) => ({ ...line, ...copied })),
      steps.storeAll(Company.budgetMaster, quote.budgetMasters ?? [], (line) => ({ ...line, ...copied })),
      steps.storeAll(Company.budgetPackages, quote.budgetPackages ?? [], (repair) => ({
        ...repair,
        ...repairChanges,
        ...copied,
      })),
    ])
    const copy = await Company.budgets.updateById({ fk: budgetId }, { active: true })
    begun = undefined
    return copy
  }
}
