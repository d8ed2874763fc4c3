import type { State } from '@/core/screen/states'

export const routes: State[] = [
  { name: 'vehicles', path: '/app/vehicles', authenticate: true, permission: 'vehicles_list_view', page: null },
  {
    name: 'vehicles.list',
    path: '/app/vehicles/list',
    title: 'Todos los Vehículos',
    authenticate: true,
    permission: 'vehicles_list_view',
    page: () => import('./list/VehiclesList.vue'),
  },
  {
    name: 'vehicles.onFloor',
    path: '/app/vehicles/onFloor',
    title: 'Vehículos en Piso',
    authenticate: true,
    permission: 'vehicles_onFloor',
    page: () => import('./list/VehiclesOnFloor.vue'),
  },
  {
    name: 'vehicles.show',
    path: '/app/vehicles/:id/show',
    title: 'Detalle de Vehículo',
    authenticate: true,
    permission: 'vehicles_list_view',
    page: () => import('./detail/VehiclesShow.vue'),
  },
  {
    name: 'vehicles.edit',
    path: '/app/vehicles/:id/edit',
    title: 'Edición de Vehículo',
    authenticate: true,
    permission: 'vehicles_list_edit',
    page: () => import('./form/VehiclesEdit.vue'),
  },
  {
    name: 'vehicles.new',
    path: '/app/vehicles/new',
    title: 'Registro de Vehículo',
    authenticate: true,
    permission: 'vehicles_new',
    page: () => import('./form/VehiclesNew.vue'),
  },
]
