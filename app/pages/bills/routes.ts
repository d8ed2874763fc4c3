import type { State } from '@/core/screen/states'

export const routes: State[] = [
  { name: 'bills', path: '/app/bills', authenticate: true, permission: 'sales_bills_list', abstract: true },
  {
    name: 'bills.list',
    path: '/app/bills/list',
    title: 'Facturas',
    authenticate: true,
    permission: 'sales_bills_list',
    page: () => import('./BillsList.vue'),
  },
]
