import type { State } from '@/core/screen/states'

export const routes: State[] = [
  { name: 'budgets', path: '/app/budgets', authenticate: true, permission: 'budgets_menu', page: null },
  {
    name: 'budgets.new',
    path: '/app/budgets/new',
    query: { serviceId: null, customerId: null, vehicleId: null, budgetFromService: null, masterBudgetId: null },
    title: 'Nueva Cotización',
    authenticate: true,
    permission: 'budgets_new',
  },
  {
    name: 'budgets.list',
    path: '/app/budgets/list',
    title: 'Cotizaciones',
    authenticate: true,
    permission: 'budgets_menu',
  },
  {
    name: 'budgets.show',
    path: '/app/budgets/show/:id',
    query: { activeTab: '0' },
    title: 'Detalle de Cotización',
    authenticate: true,
    permission: 'budgets_list_view',
  },
  {
    name: 'budgets.edit',
    path: '/app/budgets/edit/:id',
    query: { budgetFromService: null },
    title: 'Edición de Cotización',
    authenticate: true,
    permission: 'budgets_list_edit',
  },
]
