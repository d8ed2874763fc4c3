import { openDialog } from '@/core/screen/dialogs'

/**
 * Registers a vehicle beside the screen that needs one. Gives the new one, or a stored one that turned out the same:
 * that one may belong to another customer, who comes along as its `customer`.
 */
export const openNewVehicle = (inputs: { customerId?: number } = {}) =>
  openDialog(() => import('./ModalCompleteVehicle.vue'), inputs)
