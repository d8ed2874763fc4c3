import type { Service } from '@api/models/services'
import { openDialog } from '@/core/screen/dialogs'

/** Payments, expenses and promissory notes of an order or sale. `show` hears what has become of it. */
export async function openPayment(
  { id, no_order }: Pick<Service, 'id' | 'no_order'>,
  show: (changes: Partial<Service>) => unknown,
): Promise<void> {
  await openDialog(() => import('./payment/PaymentModal.vue'), { id, number: no_order, show })
}

export { deleteOrder } from './order/changeOrder'

/** The page of an order shows a counter sale as well. */
export const loadOrderPage = () => import('./detail/ServicesShow.vue')

/** So does that of its invoice. */
export const loadInvoicePage = () => import('./invoice/ServicesInvoice.vue')

/** What the workshop gives once so that it can issue electronic invoices: a tab of its profile. */
export const loadBillingSetup = () => import('./billing/BillingSetup.vue')
