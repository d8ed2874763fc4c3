import type { State } from '@/core/screen/states'

export const routes: State[] = [
  {
    name: 'profile',
    path: '/app/profile',
    query: { activeTab: '0' },
    title: 'Perfíl',
    authenticate: true,
    page: () => import('./Profile.vue'),
  },
]
