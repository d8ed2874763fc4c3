import type { State } from '@/core/screen/states'

export const routes: State[] = [
  {
    name: 'pages.kyc',
    path: '/app/pages/kyc',
    authenticate: true,
    specialClass: 'core',
    page: () => import('./PagesKyc.vue'),
  },
  {
    name: 'pages.confirmAccount',
    path: '/app/pages/confirmation',
    authenticate: true,
    specialClass: 'core',
    page: () => import('./PagesConfirmAccount.vue'),
  },
]
