import type { MoneyMovement, PayableLine, ReceivableLine } from '@api/models/platform'
import { conceptOf } from '@/components/money/concept'
import type { Column } from '@/components/tables/RecordTable.vue'
import { t } from '@/core/text/language'
import { formatDate } from '@/rules/dates'
import { currency } from '@/rules/money'
import { CREDIT_MEMO, dueStatus } from './lines'

/** The server numbers no lines. */
export type Numbered<T> = T & { id: number }
export const numbered = <T>(lines: T[]): Numbered<T>[] => lines.map((line, id) => ({ ...line, id }))

type Line = ReceivableLine | PayableLine
const amount = <T>(title: string, read: (line: T) => number | undefined): Column<T> => ({
  title,
  text: (line) => currency(read(line)),
  sort: read,
  right: true,
})
const date = <T extends { date: ReceivableLine['date'] }>(card: number): Column<T> => ({
  title: 'Common.DATE',
  text: (line) => formatDate(line.date, 'dd/MM/yy HH:mm'),
  sort: (line) => new Date(line.date),
  card,
})
/** What a debt comes to, and when it is due. */
const rest = <T extends Line>(): Column<T> => ({
  ...amount<T>('BALANCE.REMAINING', ({ balance }) => balance),
  name: 'rest',
  card: 3,
})
const due = <T extends Line>(card: number): Column<T>[] => [
  date(2),
  {
    title: 'Common.DUE_DATE',
    text: ({ dueDate }) => formatDate(dueDate, 'dd/MM/yy'),
    sort: ({ dueDate }) => new Date(dueDate),
  },
  { name: 'status', title: 'Common.STATUS', text: (line) => t(dueStatus(line)?.text ?? ''), card },
]

export const receivableColumns: Column<Numbered<ReceivableLine>>[] = [
  { title: 'Common.TYPE', text: ({ serviceType }) => t(serviceType), card: 1 },
  amount('Common.SALE', ({ total }) => total),
  amount('BALANCE.COLLECTED', ({ payed }) => payed),
  rest(),
  ...due<Numbered<ReceivableLine>>(4),
]

export const payableColumns: Column<Numbered<PayableLine>>[] = [
  { title: 'Common.TYPE', text: ({ type }) => t(type === CREDIT_MEMO ? 'Common.CREDIT_MEMO' : type), card: 4 },
  { title: 'BALANCE.PERSON', text: ({ persona }) => persona?.name, card: 1 },
  amount('Common.TOTAL', ({ total }) => total),
  amount('Common.TOTAL_PAID', ({ payed }) => payed),
  rest(),
  ...due<Numbered<PayableLine>>(5),
]

const both = (...texts: (string | undefined)[]) =>
  texts
    .map((text) => t(text ?? ''))
    .join(' ')
    .trim()
const income = ({ transactionType, amount }: MoneyMovement) =>
  transactionType === 'BALANCE.INCOME' ? amount : undefined
const egress = ({ transactionType, amount }: MoneyMovement) =>
  ['Common.Expense', 'Costo'].includes(transactionType) ? amount : undefined

export const movementColumns: Column<Numbered<MoneyMovement>>[] = [
  { title: 'Common.TYPE', text: (line) => t(line.transactionType_i18n), card: 1 },
  { title: 'BALANCE.FAM', text: ({ family1, family2 }) => both(family1, family2) },
  {
    title: 'Common.CONCEPT',
    text: ({ concept1, concept2 }) => both(conceptOf({ concept: concept1 }), concept2),
    card: 2,
  },
  date(4),
  { ...amount('BALANCE.INCOME', income), card: 3 },
  { ...amount('BALANCE.EGRESS', egress), card: 5 },
]
