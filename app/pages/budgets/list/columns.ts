import type { Budget } from '@api/models/quotes'
import type { Column } from '@/components/tables/RecordTable.vue'
import { trueFalse } from '@/core/text/labels'
import { t } from '@/core/text/language'
import { formatDate } from '@/rules/dates'
import { currency } from '@/rules/money'
import { fullName } from '@/rules/names'
import { AUTHORIZED } from '@/rules/quotes'

export const hasOrder = ({ serviceId, service }: Budget) => !!serviceId && !service?.deleted
export const orderText = (quote: Budget) =>
  (hasOrder(quote) && (quote.service?.no_order || quote.service?.filesPrefix)) || 'Sin Asignar'

export const columns = (): Column<Budget>[] => [
  {
    name: 'customer',
    title: 'Common.CUSTOMER',
    text: ({ customer }) => fullName(customer),
    filter: true,
    card: true,
    wide: true,
  },
  {
    name: 'vehicle',
    title: 'Common.VEHICLE',
    text: ({ vehicle }) => (vehicle ? `${vehicle.brand} ${vehicle.subbrand ?? ''}` : t('Common.NO_VEHICLE')),
    filter: true,
    card: true,
  },
  { name: 'service', title: 'Common.SERVICE', text: orderText, filter: true },
  {
    name: 'price',
    title: 'Common.PRICE',
    text: ({ price }) => currency(price),
    sort: ({ price }) => price,
    right: true,
    card: true,
  },
  {
    name: 'copies',
    title: 'BUDGETS.QUOTATIONS',
    text: ({ masterBudgetId, childBudgets }) => (masterBudgetId ? '' : (childBudgets?.length ?? 0)),
    right: true,
    show: false,
  },
  {
    name: 'created',
    title: 'Pages-searchservice.CREATED',
    text: ({ createdAt }) => formatDate(createdAt, 'dd/MM/yy HH:mm'),
    sort: ({ createdAt }) => new Date(createdAt),
  },
  {
    name: 'repairs',
    title: 'Quotations.REPAIRS',
    text: ({ budgetPackages }) => budgetPackages?.length ?? 0,
    right: true,
  },
  { name: 'code', title: 'BUDGETS.CUSTOMER_CODE', text: ({ code }) => code, filter: true },
  {
    name: 'authorized',
    title: 'BUDGET_STATUS.AUTHORIZED',
    text: ({ status }) => trueFalse(status === AUTHORIZED),
    filter: [t('Common.YES'), t('Common.NO')],
    card: true,
  },
]
