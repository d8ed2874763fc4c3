import type { View } from '@/components/page/PageHeader.vue'

/** Staff users and the roles that say what they may do. */
export const views: View[] = [
  { title: 'Common.USERS', state: 'users.list', key: 'users' },
  { title: 'Common.ROLES', state: 'users.roles.list', key: 'users_roles' },
]
