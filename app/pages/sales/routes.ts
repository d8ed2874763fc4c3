import type { State } from '@/core/screen/states'

export const routes: State[] = [
  { name: 'sales', path: '/app/sales', authenticate: true, permission: 'sales_menu', page: null },
  {
    name: 'sales.new',
    path: '/app/sales/new',
    query: { vehicleId: null, customerId: null },
    title: 'Nueva Venta',
    authenticate: true,
    permission: 'sales_new',
    page: () => import('./editor/SalesNew.vue'),
  },
  {
    name: 'sales.list',
    path: '/app/sales/list',
    title: 'Venta de Productos',
    authenticate: true,
    permission: 'sales_list',
    page: () => import('./list/SalesList.vue'),
  },
  {
    name: 'sales.show',
    path: '/app/sales/:id/show',
    query: { activeTab: '0' },
    title: 'Detalle de Venta',
    authenticate: true,
    permission: 'sales_list_view',
    page: async () => (await import('../services')).loadOrderPage(),
  },
  {
    name: 'sales.edit',
    path: '/app/sales/:id/edit',
    title: 'Edición de Venta',
    authenticate: true,
    permission: 'sales_list_edit',
    page: () => import('./editor/SalesEdit.vue'),
  },
  {
    name: 'sales.invoice',
    path: '/app/sales/:id/invoice',
    title: 'Factura de Venta',
    authenticate: true,
    permission: 'sales_list_bill',
    page: async () => (await import('../services')).loadInvoicePage(),
  },
]
