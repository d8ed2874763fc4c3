import type { State } from '@/core/screen/states'

export const routes: State[] = [
  {
    name: 'dashboard',
    path: '/app/dashboard',
    title: 'Dashboard',
    authenticate: true,
    page: () => import('./Dashboard.vue'),
  },
  {
    name: 'videos',
    path: '/app/videos',
    query: { activeTab: '0' },
    title: 'Vídeos',
    authenticate: true,
    page: () => import('./videos/Videos.vue'),
  },
]
