import type { State } from '@/core/screen/states'

export const routes: State[] = [
  {
    name: 'pages.forgotpass',
    path: '/app/pages/forgotpass',
    title: 'Recuperar Contraseña',
    specialClass: 'core',
    page: () => import('./PagesForgotpass.vue'),
  },
  {
    name: 'resetPassword',
    path: '/resetPassword/:id/:token',
    title: 'Renovar Contraseña',
    specialClass: 'core',
    page: () => import('./ResetPassword.vue'),
  },
  {
    name: 'customerForgotPassword',
    path: '/customerForgotPassword',
    title: 'Olvidé mi Contraseña',
    specialClass: 'core',
    page: () => import('./CustomerForgotPassword.vue'),
  },
  {
    name: 'customerResetPass',
    path: '/customerResetPassword/:id/:token',
    specialClass: 'core',
    page: () => import('./CustomerResetPass.vue'),
  },
]
