import type { State } from '@/core/screen/states'

export const routes: State[] = [
  { name: 'pos', path: '/app/pos', query: { tab: null }, authenticate: true, abstract: true },
  {
    name: 'pos.main',
    path: '/app/pos/main',
    query: { tab: null },
    authenticate: true,
    page: () => import('./PosMain.vue'),
  },
  { name: 'posTurns', path: '/app/pos/turns', authenticate: true, page: null },
  {
    name: 'posTurns.show',
    path: '/app/pos/turns/:id/show',
    above: 'pos.main',
    authenticate: true,
    page: () => import('./registers/PosTurnsShow.vue'),
  },
  { name: 'posDiscount', path: '/app/pos/discounts', authenticate: true, page: null },
  {
    name: 'posDiscount.new',
    path: '/app/pos/discounts/new',
    above: 'pos.main',
    authenticate: true,
    page: () => import('./discounts/PosDiscountNew.vue'),
  },
  {
    name: 'posDiscount.show',
    path: '/app/pos/discounts/:id/show',
    above: 'pos.main',
    authenticate: true,
    page: () => import('./discounts/PosDiscountShow.vue'),
  },
  {
    name: 'posDiscount.edit',
    path: '/app/pos/discounts/:id/edit',
    above: 'pos.main',
    authenticate: true,
    page: () => import('./discounts/PosDiscountEdit.vue'),
  },
]
