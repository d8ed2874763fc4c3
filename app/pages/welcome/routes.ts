import type { State } from '@/core/screen/states'

export const routes: State[] = [
  {
    name: 'welcome',
    path: '/app/welcome',
    title: 'Bienvenida',
    authenticate: true,
    page: () => import('./Welcome.vue'),
  },
]
