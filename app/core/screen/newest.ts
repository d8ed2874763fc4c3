import { Company } from '@api/models/accounts'
import type { Relation } from './steps'

type Fields = Record<string, unknown>
type Holder = (params: { filter: object }) => PromiseLike<object[]>

/** Records that are read only with the one they belong to: their relation, that of the other, its name and key for them. */
const held: [records: object, holder: Holder, name: string, key: string][] = [
  [Company.spayments, Company.services, 'payments', 'serviceId'],
  [Company.serviceParts, Company.services, 'serviceParts', 'serviceId'],
  [Company.serviceMasters, Company.services, 'serviceMasters', 'serviceId'],
  [Company.servicePackages, Company.services, 'servicePackages', 'serviceId'],
  [Company.creditMemoParts, Company.creditMemos, 'creditMemoParts', 'creditMemoId'],
  [Company.creditMemoMasters, Company.creditMemos, 'creditMemoMasters', 'creditMemoId'],
  [Company.budgetPart, Company.budgets, 'budgetParts', 'budgetId'],
  [Company.budgetMaster, Company.budgets, 'budgetMasters', 'budgetId'],
  [Company.budgetPackages, Company.budgets, 'budgetPackages', 'budgetId'],
  [Company.productCountItems, Company.productCounts, 'productCountItems', 'productCountId'],
  [Company.orderItems, Company.orders, 'items', 'orderId'],
  [Company.appUsers, Company.customers, 'appUsers', 'customerId'],
  // Those of purchases and of orders never share an id.
  [Company.promissoryNotes, Company.services, 'promissoryNotes', 'documentId'],
  [Company.promissoryNotes, Company.invoices, 'promissoryNotes', 'documentId'],
]

/** The newest records of a relation, as far as they may be the ones that were sent. */
export async function newestOf<T>(relation: Relation<T>, sent: object[], limit: number): Promise<T[]> {
  const filter = { order: 'id DESC', limit } as const
  // Some screens have a way of their own to create them.
  const places = held.filter(([records]) => (records as Relation<T>).updateById === relation.updateById)
  if (!places.length) return relation({ filter })
  const found = places.map(async ([, holder, name, key]) => {
    const ids = [...new Set(sent.map((fields) => (fields as Fields)[key]))]
    const include = { relation: name, scope: filter }
    const all = await holder({ filter: { where: { or: ids.map((id) => ({ id })) }, fields: { id: true }, include } })
    return all.flatMap((one) => (one as Fields)[name] as T[])
  })
  return (await Promise.all(found)).flat()
}
