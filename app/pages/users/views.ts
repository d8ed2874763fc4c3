import type { View } from '@/components/page/PageHeader.vue'

/** Staff users and the roles that say what they may do. */
export const views: View[] = [
  { title: 'Common.USERS', state: 'users.list', keys: 'users' },
  { title: 'Common.ROLES', state: 'users.roles.list', keys: 'users_roles' },
]
