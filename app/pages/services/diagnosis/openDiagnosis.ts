import type { Service } from '@api/models/services'
import { openDialog } from '@/core/screen/dialogs'
import type { OpenOrder } from '../order/useOrder'

/** Records what the workshop found on the vehicle, and saves it with the order. */
export async function openDiagnosis(order: Service, save: OpenOrder['save']): Promise<void> {
  await openDialog(() => import('./CheckupModal.vue'), { order, save })
}
