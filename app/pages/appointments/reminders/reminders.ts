import type { Reminder } from '@api/models/messages'
import type { Column } from '@/components/tables/RecordTable.vue'
import { dueText } from '@/core/text/labels'
import { t } from '@/core/text/language'
import { formatDate, wholeDays } from '@/rules/dates'

const DAY = 86_400_000

/** What is left of the days that a reminder spans; most span none. */
export const remainingDays = ({ durationDays, date }: Reminder, now = Date.now()) =>
  durationDays !== undefined && durationDays >= 0 && date
    ? durationDays - Math.ceil((now - +new Date(date)) / DAY)
    : undefined

/** By the days left, upwards or downwards. Those that span none count as the most distant and keep their order. */
export function byRemainingDays(reminders: Reminder[], descending = false): Reminder[] {
  const way = descending ? -1 : 1
  const left = (reminder: Reminder) => remainingDays(reminder) ?? Infinity
  return [...reminders].sort((one, other) => (left(one) === left(other) ? 0 : way * (left(one) - left(other))))
}

/** "Vence en 3 Días". */
export const dueIn = ({ dueDate }: Reminder) => `${dueText(wholeDays(Date.now(), dueDate))} ${t('Common.DAYS')}`

export const columns: Column<Reminder>[] = [
  { name: 'concept', title: 'Common.CONCEPT', text: ({ concept }) => concept, filter: true, wide: true, card: true },
  {
    name: 'due',
    title: 'Common.EXPIRATION',
    text: (reminder) => `${formatDate(reminder.dueDate, 'dd/MM/yy')} ${dueIn(reminder)}`,
    sort: ({ dueDate }) => new Date(dueDate),
    card: true,
  },
  { name: 'service', title: 'Common.SERVICE', text: ({ service }) => service?.filesPrefix, card: true },
  { name: 'solved', title: 'Common.SOLVED', text: ({ solved }) => t(solved ? 'Common.YES' : 'Common.NO'), card: true },
]
/** Few enough to need no filter. */
export const dashboardColumns = columns.map((column) => ({ ...column, filter: false }))
