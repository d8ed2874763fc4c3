import type { Service } from '@api/models/services'
import { openDialog } from '@/core/screen/dialogs'
import type { OpenOrder } from '../order/useOrder'

/** Corrects what was recorded when the vehicle arrived, and saves it with the order. */
export async function openCheckInEdit(order: Service, save: OpenOrder['save']): Promise<void> {
  await openDialog(() => import('./ModalEditReception.vue'), { order, save })
}
