import type { State } from '@/core/states'

export const routes: State[] = [
  { name: 'pages.signup', path: '/app/pages/signup', query: { lang: null }, specialClass: 'core' },
  { name: 'pages.signupProspect', path: '/app/pages/signupProspect', specialClass: 'core' },
]
