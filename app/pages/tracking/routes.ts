import type { State } from '@/core/screen/states'

export const routes: State[] = [
  {
    name: 'seguimiento',
    path: '/seguimiento',
    title: 'Seguimiento de mi Servicio',
    specialClass: 'core',
    visitors: true,
    page: () => import('./TrackingPage.vue'),
  },
  {
    name: 'seguimientoCode',
    path: '/seguimiento/:code',
    title: 'Seguimiento de mi Servicio',
    specialClass: 'core',
    visitors: true,
    page: () => import('./TrackingPage.vue'),
  },
]
