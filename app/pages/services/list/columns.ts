import type { Service } from '@api/models/services'
import type { Column } from '@/components/tables/RecordTable.vue'
import { authorizedToStr, label } from '@/core/text/labels'
import { t } from '@/core/text/language'
import { hasAccess } from '@/core/account/permissions'
import { statusName } from '@/core/account/statusList'
import { formatDate } from '@/rules/dates'
import { currency } from '@/rules/money'
import { carName, fullName } from '@/rules/names'
import { debtOf } from '@/rules/payments'
import { SERVICE_BUDGET_STATUS } from '@/tables/codes'

export const makeText = ({ vehicle }: Service) => carName(vehicle, 'brand', 'subbrand', 'alias')

/** The number that the workshop gave the order, or the accounting service. */
export const orderNumber = ({ qbData, no_order }: Service) => qbData?.DocNumber || no_order

const money = (amount: number) => (hasAccess('services_viewprices') ? currency(amount) : '')
export const debtText = (order: Service) => money(debtOf(order))

export const columns: Column<Service>[] = [
  {
    name: 'type',
    title: 'Common.TYPE',
    text: ({ price }) => t(price ? 'Common.SERVICE' : 'Common.CHECKIN'),
    sort: false,
    show: false,
  },
  {
    name: 'customer',
    title: 'Common.CUSTOMER',
    text: ({ customer }) => (customer ? fullName(customer) : ''),
    wide: true,
    card: true,
  },
  {
    name: 'vehicle',
    title: 'Common.VEHICLE',
    text: (order) => [makeText(order), order.vehicle?.plates].filter(Boolean).join(' '),
    wide: true,
    card: true,
  },
  {
    name: 'status',
    title: 'Common.STATUS',
    text: ({ status, archived }) => statusName(status) + (archived ? ` ${t('Common.ARCHIVED')}` : ''),
    sort: ({ status }) => status,
    card: true,
  },
  {
    name: 'budget',
    title: 'Common.BUDGET',
    text: ({ budgetStatus }) => label(SERVICE_BUDGET_STATUS, budgetStatus),
    show: false,
  },
  { name: 'code', title: 'Common.TRACKING_CODE', text: ({ filesPrefix }) => filesPrefix, show: false },
  { name: 'number', title: 'Common.ORDER_NUMBER', text: ({ no_order }) => no_order, show: false },
  {
    name: 'identifiers',
    title: 'Common.IDENTIFIERS',
    text: (order) => [orderNumber(order), order.filesPrefix].filter(Boolean).join(' '),
    sort: ({ no_order }) => no_order,
    help: 'ALERTS.TEXT_22',
    card: true,
  },
  {
    name: 'total',
    title: 'Common.TOTAL',
    text: ({ price }) => currency(price),
    sort: ({ price }) => price,
    right: true,
    card: true,
  },
  {
    name: 'profit',
    title: 'Common.PROFIT',
    text: ({ profit }) => money(profit),
    sort: ({ profit }) => profit,
    right: true,
  },
  { name: 'debt', title: 'Common.DEBT', text: debtText, sort: debtOf, right: true, show: false },
  {
    name: 'employee',
    title: 'Common.EMPLOYEE',
    text: ({ employee }) => (employee ? fullName(employee) : ''),
    help: 'ALERTS.TEXT_23',
  },
  { name: 'authorized', title: 'ServiceStatus.AUTHORIZED', text: ({ authorized }) => authorizedToStr(authorized) },
  {
    name: 'repairs',
    title: 'SERVICES_LIST.TOTAL_REPAIRS',
    text: ({ servicePackages }) => servicePackages?.length ?? 0,
    sort: ({ servicePackages }) => servicePackages?.length ?? 0,
    right: true,
  },
  {
    name: 'date',
    title: 'Common.CREATED',
    text: ({ date }) => formatDate(date, 'dd/MM/yy HH:mm'),
    sort: ({ date }) => new Date(date),
  },
  { name: 'plates', title: 'Common.PLATES', text: ({ vehicle }) => vehicle?.plates, show: false },
]
