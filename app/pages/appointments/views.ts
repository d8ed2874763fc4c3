import type { View } from '@/components/page/PageHeader.vue'

export const views: View[] = [
  { title: 'Menu.APPOINTMENTS', state: 'appointments.list', keys: 'appointments' },
  { title: 'Menu.REMINDERS', state: 'reminders.list', keys: 'reminders' },
]
