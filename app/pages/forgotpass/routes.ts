import type { State } from '@/core/states'

export const routes: State[] = [
  { name: 'pages.forgotpass', path: '/app/pages/forgotpass', title: 'Recuperar Contraseña', specialClass: 'core' },
  { name: 'resetPassword', path: '/resetPassword/:id/:token', title: 'Renovar Contraseña', specialClass: 'core' },
  {
    name: 'customerForgotPassword',
    path: '/customerForgotPassword',
    title: 'Olvidé mi Contraseña',
    specialClass: 'core',
  },
  { name: 'customerResetPass', path: '/customerResetPassword/:id/:token', specialClass: 'core' },
]
