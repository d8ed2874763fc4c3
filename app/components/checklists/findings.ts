import type { Service } from '@api/models/services'
import type { InspectionItem } from '@/tables/inspectionChecklist'

export type Findings = NonNullable<Service['checklist']>

/** How many items are in a good, fair and bad state. What this type of vehicle hides was found all the same. */
export function countAnswers(items: InspectionItem[], findings: Findings) {
  const classes = items.map(
    ({ hashValue, values }) => values.options.find(({ value }) => value === findings[hashValue])?.classBtn,
  )
  const count = (classBtn: string) => classes.filter((found) => found === classBtn).length
  return { positive: count('btn-success'), warning: count('btn-warning'), negative: count('btn-danger') }
}

/** The same end of the scale for every item. */
export const answerAll = (items: InspectionItem[], state: 'good' | 'bad'): Findings =>
  Object.fromEntries(
    items.map(({ hashValue, values }) => [hashValue, state === 'good' ? 0 : values.options.length - 1]),
  )
