import { openDialog } from '@/core/screen/dialogs'
import type { OpenOrder } from '../order/useOrder'

/** Asks which repairs of a quote the customer accepts, and authorises them. */
export async function openSelectRepairs(open: OpenOrder): Promise<void> {
  await openDialog(() => import('./SelectRepairs.vue'), { open })
}
