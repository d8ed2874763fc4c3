import type { State } from '@/core/screen/states'

export const routes: State[] = [
  { name: 'users', path: '/app/users', authenticate: true, page: null },
  { name: 'users.roles', path: '/app/users/roles', authenticate: true, permission: 'users_roles', page: null },
  {
    name: 'users.roles.list',
    path: '/app/users/roles/list',
    title: 'Roles de Usuario',
    authenticate: true,
    permission: 'users_roles',
  },
  {
    name: 'users.roles.new',
    path: '/app/users/roles/new',
    title: 'Nuevo Rol de Usuario',
    authenticate: true,
    permission: 'users_roles_new',
  },
  {
    name: 'users.roles.show',
    path: '/app/users/roles/:id/show',
    title: 'Detalle de Rol de Usuario',
    authenticate: true,
    permission: 'users_roles_view',
  },
  {
    name: 'users.roles.edit',
    path: '/app/users/roles/:id/edit',
    title: 'Edición de Rol de Usuario',
    authenticate: true,
    permission: 'users_roles_edit',
  },
  {
    name: 'users.list',
    path: '/app/users/list',
    title: 'Usuarios',
    authenticate: true,
    permission: 'users',
    otherwise: 'users.roles.list',
  },
  {
    name: 'users.new',
    path: '/app/users/new',
    title: 'Registro de Usuario',
    authenticate: true,
    permission: 'users_new',
  },
  {
    name: 'users.show',
    path: '/app/users/:id/show',
    title: 'Detalle de Usuario',
    authenticate: true,
    permission: 'users_view',
  },
  {
    name: 'users.edit',
    path: '/app/users/:id/edit',
    title: 'Edición de Usuario',
    authenticate: true,
    permission: 'users_edit',
  },
]
