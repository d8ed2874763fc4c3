import type { State } from '@/core/screen/states'

export const routes: State[] = [
  { name: 'banks', path: '/app/banks', authenticate: true, page: null },
  { name: 'banks.list', path: '/app/banks/list', authenticate: true },
  { name: 'banks.new', path: '/app/banks/new', authenticate: true },
  { name: 'banks.show', path: '/app/banks/:id/show', authenticate: true },
  { name: 'banks.edit', path: '/app/banks/:id/edit', authenticate: true },
]
