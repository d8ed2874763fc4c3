import type { State } from '@/core/screen/states'

export const routes: State[] = [
  { name: 'pos', path: '/app/pos', query: { tab: null }, authenticate: true, abstract: true },
  { name: 'pos.main', path: '/app/pos/main', query: { tab: null }, authenticate: true },
  { name: 'posTurns', path: '/app/pos/turns', authenticate: true, page: null },
  { name: 'posTurns.show', path: '/app/pos/turns/:id/show', authenticate: true },
  { name: 'posDiscount', path: '/app/pos/discounts', authenticate: true, page: null },
  { name: 'posDiscount.new', path: '/app/pos/discounts/new', authenticate: true },
  { name: 'posDiscount.show', path: '/app/pos/discounts/:id/show', authenticate: true },
  { name: 'posDiscount.edit', path: '/app/pos/discounts/:id/edit', authenticate: true },
]
