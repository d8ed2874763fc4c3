import type { Customer } from '@api/models/customers'
import { openDialog } from '@/core/screen/dialogs'
import type { Shared, ShareType } from './publicLink'

/** Sends a customer the link of an order, a quote or the survey of an order. */
export async function openShare(type: ShareType, record: Shared, customer: Customer): Promise<void> {
  await openDialog(() => import('./ShareModal.vue'), { type, record, customer })
}
