import type { View } from '@/components/page/PageHeader.vue'

export const views: View[] = [
  { title: 'Menu.APPOINTMENTS', state: 'appointments.list', key: 'appointments' },
  { title: 'Menu.REMINDERS', state: 'reminders.list', key: 'reminders' },
]
