import type { CommissionRow, PivotLayout } from '@api/models/platform'
import { FIELDS, type Field } from '../commissions'

const aggregate = {
  sum: (numbers: number[]) => numbers.reduce((sum, number) => sum + number, 0),
  count: (numbers: number[]) => numbers.length,
  average: (numbers: number[]) => aggregate.sum(numbers) / numbers.length,
  min: (numbers: number[]) => numbers.reduce((a, b) => Math.min(a, b)),
  max: (numbers: number[]) => numbers.reduce((a, b) => Math.max(a, b)),
}
export type Aggregation = keyof typeof aggregate

export interface Measure {
  field: Field
  how: Aggregation
}
/** What a table is made of. */
export interface View {
  rows: Field[]
  columns: Field[]
  measures: Measure[]
}

export const kindOf = (name: Field) => FIELDS.find((field) => field.name === name)!.kind
const isField = (name: string): name is Field => FIELDS.some((field) => field.name === name)
const fieldsOf = (list: PivotLayout['rows'] = []) => list.map(({ uniqueName }) => uniqueName).filter(isField)

/** What can be shown of a layout. Texts have no sum: they are counted. */
export const viewOf = ({ rows, columns, measures = [] }: PivotLayout): View => ({
  rows: fieldsOf(rows),
  columns: fieldsOf(columns),
  measures: measures.flatMap(({ uniqueName, aggregation }): Measure[] => {
    if (!isField(uniqueName)) return []
    const known = kindOf(uniqueName) !== 'text' && aggregation in aggregate
    return [{ field: uniqueName, how: known ? (aggregation as Aggregation) : 'count' }]
  }),
})

/** The layout as it is kept, with whatever else it holds. */
export const layoutOf = (view: View, before: PivotLayout): PivotLayout => ({
  ...before,
  rows: view.rows.map((uniqueName) => ({ uniqueName })),
  columns: [...view.columns, 'Measures'].map((uniqueName) => ({ uniqueName })),
  measures: view.measures.map(({ field, how }) => ({ uniqueName: field, aggregation: how })),
})

/** The records that share the values of `path`, divided further by the fields that follow. */
export interface Group {
  path: string[]
  records: CommissionRow[]
  groups: Group[]
}

const order = new Intl.Collator('es', { numeric: true })

export function groupBy(records: CommissionRow[], [field, ...others]: Field[], path: string[] = []): Group[] {
  if (!field) return []
  const found = new Map<string, CommissionRow[]>()
  for (const record of records) {
    const value = String(record[field] ?? '')
    const group = found.get(value)
    if (group) group.push(record)
    else found.set(value, [record])
  }
  return [...found]
    .sort(([a], [b]) => order.compare(a, b))
    .map(([value, rows]) => ({
      path: [...path, value],
      records: rows,
      groups: groupBy(rows, others, [...path, value]),
    }))
}

/** The groups that no field divides further. */
export const leaves = (groups: Group[]): Group[] =>
  groups.flatMap((group) => (group.groups.length ? leaves(group.groups) : [group]))

/** A measure of some records, of those alone that also belong to a column. Nothing where there are none. */
export function measured(records: CommissionRow[], { field, how }: Measure, column?: Set<CommissionRow>) {
  const numbers = records.filter((record) => !column || column.has(record)).map((record) => Number(record[field]) || 0)
  return numbers.length ? aggregate[how](numbers) : undefined
}

/** The largest groups for a chart, the last of which holds all the others. */
export function largest(groups: Group[], measure: Measure, others: string, limit = 10): Group[] {
  const value = (group: Group) => measured(group.records, measure) ?? 0
  const sorted = [...groups].sort((a, b) => value(b) - value(a))
  if (sorted.length <= limit) return sorted
  const rest = sorted.slice(limit - 1).flatMap(({ records }) => records)
  return [...sorted.slice(0, limit - 1), { path: [others], records: rest, groups: [] }]
}
