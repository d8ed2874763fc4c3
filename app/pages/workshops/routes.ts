import type { State } from '@/core/screen/states'

export const routes: State[] = [
  { name: 'workshops', path: '/app/workshops', authenticate: true, permission: 'workshops', abstract: true },
  {
    name: 'workshops.list',
    path: '/app/workshops/list',
    title: 'Sucursales',
    authenticate: true,
    permission: 'workshops',
    page: () => import('./WorkshopsList.vue'),
  },
  {
    name: 'workshops.new',
    path: '/app/workshops/new',
    title: 'Registro de Sucursal',
    authenticate: true,
    permission: 'workshops_new',
    page: () => import('./WorkshopsNew.vue'),
  },
  {
    name: 'workshops.show',
    path: '/app/workshops/:id/show',
    title: 'Detalle de Sucursal',
    authenticate: true,
    permission: 'workshops_view',
    page: () => import('./WorkshopsShow.vue'),
  },
  {
    name: 'workshops.edit',
    path: '/app/workshops/:id/edit',
    title: 'Edición de Sucursal',
    authenticate: true,
    permission: 'workshops_edit',
    page: () => import('./WorkshopsEdit.vue'),
  },
  { name: 'zones', path: '/app/zones', authenticate: true, permission: 'workshops', abstract: true },
  {
    name: 'zones.list',
    path: '/app/zones/list',
    alias: '/app/zones/app/zones/list',
    title: 'Zonas',
    authenticate: true,
    page: () => import('./zones/ZonesList.vue'),
  },
]
