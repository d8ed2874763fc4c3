import type { State } from '@/core/screen/states'

export const routes: State[] = [
  { name: 'budgets', path: '/app/budgets', authenticate: true, permission: 'budgets_menu', page: null },
  {
    name: 'budgets.new',
    path: '/app/budgets/new',
    query: { customerId: null, vehicleId: null },
    title: 'Nueva Cotización',
    authenticate: true,
    permission: 'budgets_new',
    page: () => import('./new/BudgetsNew.vue'),
  },
  {
    name: 'budgets.list',
    path: '/app/budgets/list',
    title: 'Cotizaciones',
    authenticate: true,
    permission: 'budgets_menu',
    page: () => import('./list/BudgetsList.vue'),
  },
  {
    name: 'budgets.show',
    path: '/app/budgets/show/:id',
    query: { activeTab: '0' },
    title: 'Detalle de Cotización',
    authenticate: true,
    permission: 'budgets_list_view',
    page: () => import('./detail/BudgetsShow.vue'),
  },
  {
    name: 'budgets.edit',
    path: '/app/budgets/edit/:id',
    title: 'Edición de Cotización',
    authenticate: true,
    permission: 'budgets_list_edit',
    page: () => import('./new/BudgetsEdit.vue'),
  },
]
