import { openDialog } from '@/core/screen/dialogs'

/** The reminders of an order, to add, settle and delete. */
export async function openReminders(serviceId: number): Promise<void> {
  await openDialog(() => import('./ModalShowServiceReminders.vue'), { serviceId })
}
