import type { State } from '@/core/screen/states'

export const routes: State[] = [
  { name: 'banks', path: '/app/banks', authenticate: true, page: null },
  { name: 'banks.list', path: '/app/banks/list', authenticate: true, page: () => import('./BanksList.vue') },
  { name: 'banks.new', path: '/app/banks/new', authenticate: true, page: () => import('./BanksNew.vue') },
  { name: 'banks.show', path: '/app/banks/:id/show', authenticate: true, page: () => import('./BanksShow.vue') },
  { name: 'banks.edit', path: '/app/banks/:id/edit', authenticate: true, page: () => import('./BanksEdit.vue') },
]
