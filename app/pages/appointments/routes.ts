import type { State } from '@/core/screen/states'

export const routes: State[] = [
  { name: 'appointments', path: '/app/appointments', authenticate: true, permission: 'appointments', page: null },
  {
    name: 'appointments.list',
    path: '/app/appointments/list',
    title: 'Citas',
    authenticate: true,
    permission: 'appointments',
    page: () => import('./calendar/AppointmentsList.vue'),
  },
  { name: 'reminders', path: '/app/reminders', authenticate: true, permission: 'reminders', abstract: true },
  {
    name: 'reminders.list',
    path: '/app/reminders/list',
    title: 'Recordatorios',
    authenticate: true,
    permission: 'reminders',
    page: () => import('./reminders/RemindersList.vue'),
  },
]
