import type { State } from '@/core/screen/states'

export const routes: State[] = [
  { name: 'employees', path: '/app/employees', authenticate: true, abstract: true },
  {
    name: 'employees.list',
    path: '/app/employees/list',
    title: 'Empleados',
    authenticate: true,
    permission: 'employees_view',
    page: () => import('./EmployeesList.vue'),
  },
  {
    name: 'employees.new',
    path: '/app/employees/new',
    title: 'Registro de Empleado',
    authenticate: true,
    permission: 'employees_new',
    page: () => import('./EmployeesNew.vue'),
  },
  {
    name: 'employees.show',
    path: '/app/employees/:id/show',
    title: 'Detalle de Empleado',
    authenticate: true,
    permission: 'employees_view',
    page: () => import('./EmployeesShow.vue'),
  },
]
