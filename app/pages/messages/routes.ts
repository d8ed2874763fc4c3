import type { State } from '@/core/screen/states'

export const routes: State[] = [
  { name: 'messages', path: '/app/messages', authenticate: true, permission: 'messages', page: null },
  {
    name: 'messages.list',
    path: '/app/messages/list',
    title: 'Mensajes',
    authenticate: true,
    permission: 'messages',
    page: () => import('./MessagesList.vue'),
  },
]
