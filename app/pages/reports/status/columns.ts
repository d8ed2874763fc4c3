import type { WorkshopStatus } from '@api/models/platform'
import type { Column } from '@/components/tables/RecordTable.vue'
import { shownStatuses, statusText } from '@/core/account/statusList'
import { edition } from '@/core/platform/edition'
import { t } from '@/core/text/language'
import { formatDate } from '@/rules/dates'
import { carName, fullName } from '@/rules/names'
import { DELIVERED } from '@/rules/status'
import { inWords, lastChange, minutesInStatus, timeIn } from './times'

export type Order = WorkshopStatus['services'][number]

export const isOpen = ({ status }: Order) => status !== DELIVERED

/** What the board tells of an order at a time; the partner also sees how long it stood in each status. */
export function columnsAt(now: Date): Column<Order>[] {
  const time = (order: Order) => inWords(minutesInStatus(order, now), t('Common.DAYS'), t('Common.HOUR'))
  const columns: Column<Order>[] = [
    {
      title: 'DYNAMIC_REPORTS.STATUS_DATE',
      text: (order) => (isOpen(order) && formatDate(lastChange(order), 'd MMM yyyy')) || '',
    },
    { title: 'DYNAMIC_REPORTS.STATUS_TIME', text: (order) => (isOpen(order) ? time(order) : ''), card: 3 },
    {
      title: 'Common.VEHICLE',
      text: ({ vehicle }) => carName(vehicle, 'brand', 'subbrand'),
      card: 2,
    },
    { title: 'Common.CUSTOMER', text: ({ customer }) => fullName(customer), card: 1 },
    { title: 'Common.ORDER_NUMBER', text: ({ filesPrefix }) => filesPrefix, card: 4 },
    { title: 'Common.TECHNICIAN', text: ({ employee }) => fullName(employee) },
    {
      name: 'status',
      title: 'Common.STATUS_1',
      text: ({ statusObj }) => statusText(statusObj?.description ?? ''),
      card: 5,
    },
    {
      title: 'Pages-searchservice.OBSERVATIONS',
      text: ({ receptionToDoComments }) => receptionToDoComments,
      wide: true,
    },
  ]
  const ofStatuses = shownStatuses()
    .filter(({ id }) => id !== DELIVERED)
    .sort((one, other) => one.id - other.id)
    .map((entry) => ({ title: statusText(entry.description), text: (order: Order) => timeIn(entry, order, now) }))
  return [...columns, ...(edition.partner ? ofStatuses : [])].map((column) => ({ ...column, sort: false }))
}
