import type { State } from '@/core/screen/states'

export const routes: State[] = [
  {
    name: 'pages.signup',
    path: '/app/pages/signup',
    query: { lang: null },
    specialClass: 'core',
    page: () => import('./PagesSignup.vue'),
  },
  {
    name: 'pages.signupProspect',
    path: '/app/pages/signupProspect',
    specialClass: 'core',
    page: () => import('./PagesSignupProspect.vue'),
  },
]
