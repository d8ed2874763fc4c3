import type { Service } from '@api/models/services'
import { tellNotBuiltYet } from '@/core/screen/notBuiltYet'

/** Payments, expenses and promissory notes of an order or sale: changes the order given in place. */
export async function openPayment(_: Service): Promise<void> {
  await tellNotBuiltYet()
}

/** The page of an order shows a counter sale as well. */
export const loadOrderPage = () => import('./detail/ServicesShow.vue')
