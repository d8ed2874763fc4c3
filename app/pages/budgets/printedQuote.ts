import { Company } from '@api/models/accounts'
import type { Budget } from '@api/models/quotes'
import type { Repair, Service } from '@api/models/services'
import { t } from '@/core/text/language'
import { acceptedRepairs, withPrices } from '@/rules/quotes'
import { readQuote } from './readQuote'

/** Lines that an old quote record holds itself, as one more repair: else the sheet's sums would not add up. */
function ownLines({ budgetParts, budgetMasters, partsPrice = 0, mastersPrice = 0 }: Budget): Repair[] {
  if (!budgetParts?.length && !budgetMasters?.length) return []
  const name = `${t('Common.SPARE_PARTS')} / ${t('Common.LABOR')}`
  return [{ id: 0, name, price: partsPrice + mastersPrice, parts: budgetParts, masters: budgetMasters }]
}

/** A quote record as the printed sheets show an order. */
export async function readPrintedQuote(id: number): Promise<Service | undefined> {
  const [found, [owner]] = await Promise.all([
    readQuote(id),
    Company.budgets({ filter: { where: { id }, fields: { id: true, companyId: true }, include: 'company', limit: 1 } }),
  ])
  if (!found) return undefined
  const quote = withPrices(found)
  return {
    ...quote,
    company: owner?.company,
    orderType: 1,
    serviceType: 0,
    budgetCreatedAt: quote.createdAt,
    filesPrefix: quote.code,
    servicePackages: [...acceptedRepairs(quote), ...ownLines(quote)],
  } as unknown as Service
}
