import type { Service } from '@api/models/services'
import { openDialog } from '@/core/screen/dialogs'

/** Warns that a vehicle is already in the workshop, and leads to its orders. */
export async function openPreviousServices(orders: Service[]): Promise<void> {
  await openDialog(() => import('./ModalPreviousServices.vue'), { orders })
}
