import { Company } from './models/accounts'
import type { Expense } from './models/finance'
import type { HasMany } from './resource'

type Marks = { active?: boolean; deleted?: boolean }
const kept: Marks = { deleted: true }
const ended: Marks = { active: false, deleted: true }
const gone = null

/** What becomes of an account's records: most are marked and stay for those that name them, others go for good. */
const ways = {
  services: kept,
  customers: kept,
  vehicles: kept,
  parts: kept,
  masters: kept,
  packages: kept,
  defaultParts: kept,
  invoices: kept,
  promissoryNotes: kept,
  banks: kept,
  partFamilies: kept,
  expensesFamilies: kept,
  zones: kept,
  workshops: kept,
  cashiers: kept,
  employees: ended,
  budgets: { active: false },
  serviceParts: gone,
  serviceMasters: gone,
  servicePackages: gone,
  budgetPackages: gone,
  transferItems: gone,
  productCountItems: gone,
  spayments: gone,
  notes: gone,
  reminders: gone,
  appointments: gone,
  posDiscount: gone,
  appUsers: gone,
} satisfies Partial<Record<keyof typeof Company, Marks | null>>

/** An expense goes as what it paid demands. One that paid nothing recurs, and its payments still name it. */
function wayOf({ discriminator, regularExpenseId }: Expense): Marks | null {
  if (discriminator === 'invoice') return kept
  return discriminator || regularExpenseId ? gone : ended
}

/** Removes a record of the account whose data is shown. */
export function remove(kind: 'expenses', record: Expense): Promise<unknown>
export function remove(kind: keyof typeof ways, record: { id: number }): Promise<unknown>
export function remove(kind: keyof typeof ways | 'expenses', record: { id: number }): Promise<unknown> {
  const marks = kind === 'expenses' ? wayOf(record as Expense) : ways[kind]
  const relation = Company[kind] as unknown as HasMany<Marks>
  return marks ? relation.updateById({ fk: record.id }, marks) : relation.destroyById({ fk: record.id })
}
