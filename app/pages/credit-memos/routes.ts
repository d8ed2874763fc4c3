import type { State } from '@/core/screen/states'

const loadNew = () => import('./CreditMemosNew.vue')

export const routes: State[] = [
  { name: 'credit-memos', path: '/app/credit-memos', authenticate: true, page: null },
  {
    name: 'credit-memos.list',
    path: '/app/credit-memos/list',
    authenticate: true,
    page: () => import('./CreditMemosList.vue'),
  },
  { name: 'credit-memos.new', path: '/app/credit-memos/new', authenticate: true, page: loadNew },
  {
    name: 'credit-memos.details',
    path: '/app/credit-memos/:id',
    authenticate: true,
    page: () => import('./CreditMemosDetails.vue'),
  },
  { name: 'credit-memos.serviceNew', path: '/app/credit-memos/new/:id', authenticate: true, page: loadNew },
]
