import type { State } from '@/core/screen/states'

export const routes: State[] = [
  { name: 'clients', path: '/app/clients', authenticate: true, permission: 'customers_menu', page: null },
  {
    name: 'clients.list',
    path: '/app/clients/list',
    query: { search: '' },
    title: 'Clientes',
    authenticate: true,
    permission: 'customers_menu',
    page: () => import('./list/ClientsList.vue'),
  },
  {
    name: 'clients.import',
    path: '/app/clients/import',
    title: 'Importar Clientes',
    authenticate: true,
    permission: 'customers_list_import',
  },
  {
    name: 'clients.debtors',
    path: '/app/clients/debtors',
    title: 'Clientes Deudores',
    authenticate: true,
    permission: 'customers_debtors',
  },
  {
    name: 'clients.new',
    path: '/app/clients/new',
    query: { customerType: null },
    title: 'Registro de Cliente',
    authenticate: true,
    permission: 'customers_new',
    page: () => import('./form/ClientsNew.vue'),
  },
  {
    name: 'clients.show',
    path: '/app/clients/:id/show',
    title: 'Detalle de Cliente',
    authenticate: true,
    permission: 'customers_list_view',
    page: () => import('./detail/ClientsShow.vue'),
  },
  {
    name: 'clients.edit',
    path: '/app/clients/:id/edit',
    title: 'Edición de Cliente',
    authenticate: true,
    permission: 'customers_list_edit',
    page: () => import('./form/ClientsEdit.vue'),
  },
]
