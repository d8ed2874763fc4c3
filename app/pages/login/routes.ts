import type { State } from '@/core/screen/states'

export const routes: State[] = [
  { name: 'pages', path: '/app/pages', page: null },
  {
    name: 'pages.login',
    path: '/app/pages/login',
    query: { lang: null },
    specialClass: 'core',
    page: () => import('./PagesLogin.vue'),
  },
  { name: 'loginAsMaster', path: '/company/:id/:accessToken', page: () => import('./LoginAsMaster.vue') },
]
