import type { State } from '@/core/screen/states'

export const routes: State[] = [
  { name: 'regularExpenses', path: '/app/regularExpenses', authenticate: true, abstract: true },
  {
    name: 'regularExpenses.list',
    path: '/app/regularExpenses/list',
    title: 'Gastos Recurrentes',
    authenticate: true,
    permission: 'regular_expenses',
    page: () => import('./regular/RegularExpensesList.vue'),
  },
  {
    name: 'regularExpenses.new',
    path: '/app/regularExpenses/new',
    title: 'Registro de Gasto Recurrente',
    authenticate: true,
    permission: 'regular_expenses_new',
    page: () => import('./regular/RegularExpensesNew.vue'),
  },
  {
    name: 'regularExpenses.show',
    path: '/app/regularExpenses/:id/show',
    title: 'Detalle de Gasto Recurrente',
    authenticate: true,
    permission: 'regular_expenses_ver',
    page: () => import('./regular/RegularExpensesShow.vue'),
  },
  { name: 'expenses', path: '/app/expenses', authenticate: true, permission: 'eventual_expenses', abstract: true },
  {
    name: 'expenses.list',
    path: '/app/expenses/list',
    title: 'Gastos Eventuales',
    authenticate: true,
    permission: 'eventual_expenses',
    page: () => import('./eventual/ExpensesList.vue'),
  },
  {
    name: 'expenses.new',
    path: '/app/expenses/new',
    title: 'Registro de Gasto Eventual',
    authenticate: true,
    permission: 'eventual_expenses_new',
    page: () => import('./eventual/ExpensesNew.vue'),
  },
]
