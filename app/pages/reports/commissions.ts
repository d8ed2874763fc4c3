import { Report, type CommissionRow } from '@api/models/platform'
import type { DateRange } from '@/components/fields/RangePicker.vue'

export type Field = Exclude<keyof CommissionRow, 'date'>

/** What is known of each line of work or sale, in the order of the table. */
export const FIELDS: { name: Field; title: string; kind: 'text' | 'number' | 'money' }[] = [
  { name: 'Adviser', title: 'Common.ADVISER', kind: 'text' },
  { name: 'Class', title: 'Common.TYPE', kind: 'text' },
  { name: 'Company', title: 'Common.COMPANY', kind: 'text' },
  { name: 'Cost', title: 'Common.COST', kind: 'money' },
  { name: 'Description', title: 'Common.DESCRIPTION', kind: 'text' },
  { name: 'Price', title: 'Common.PRICE', kind: 'money' },
  { name: 'Quantity', title: 'Common.QTY', kind: 'number' },
  { name: 'Real_Worked', title: 'Common.REAL_TIME', kind: 'number' },
  { name: 'Service', title: 'Common.SERVICE', kind: 'text' },
  { name: 'TABULATED_HOURS', title: 'Common.TABULATED_HOURS', kind: 'number' },
  { name: 'Technical', title: 'Common.TECHNICIAN', kind: 'text' },
]

/** The lines of some days, newest first; those without a date keep their order. */
export async function readCommissions(range: DateRange): Promise<CommissionRow[]> {
  const answer = await Report.getSalesComission(range)
  const rows = 'Price' in answer ? [answer] : (answer.data ?? [])
  const time = ({ date }: CommissionRow) => Number(new Date(date ?? 0))
  return rows.sort((a, b) => time(b) - time(a))
}
