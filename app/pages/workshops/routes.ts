import type { State } from '@/core/screen/states'

export const routes: State[] = [
  { name: 'workshops', path: '/app/workshops', authenticate: true, permission: 'workshops', abstract: true },
  {
    name: 'workshops.list',
    path: '/app/workshops/list',
    title: 'Sucursales',
    authenticate: true,
    permission: 'workshops',
  },
  {
    name: 'workshops.new',
    path: '/app/workshops/new',
    title: 'Registro de Sucursal',
    authenticate: true,
    permission: 'workshops_new',
  },
  {
    name: 'workshops.show',
    path: '/app/workshops/:id/show',
    title: 'Detalle de Sucursal',
    authenticate: true,
    permission: 'workshops_view',
  },
  {
    name: 'workshops.edit',
    path: '/app/workshops/:id/edit',
    title: 'Edición de Sucursal',
    authenticate: true,
    permission: 'workshops_edit',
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
