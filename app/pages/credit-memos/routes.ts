import type { State } from '@/core/screen/states'

export const routes: State[] = [
  { name: 'credit-memos', path: '/app/credit-memos', authenticate: true, page: null },
  { name: 'credit-memos.list', path: '/app/credit-memos/list', authenticate: true },
  { name: 'credit-memos.new', path: '/app/credit-memos/new', authenticate: true },
  { name: 'credit-memos.details', path: '/app/credit-memos/:id', authenticate: true },
  { name: 'credit-memos.serviceNew', path: '/app/credit-memos/new/:id', authenticate: true },
]
