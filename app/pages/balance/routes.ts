import type { State } from '@/core/screen/states'

export const routes: State[] = [
  {
    name: 'balance',
    path: '/app/balance',
    title: 'Balance',
    authenticate: true,
    permission: 'balance_menu',
    page: () => import('./Balance.vue'),
  },
]
