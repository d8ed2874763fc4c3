import { openDialog } from '@/core/screen/dialogs'

/**
 * Creates a customer beside the screen that needs one, perhaps with the name already typed there. Gives the new one, or
 * a stored one that turned out the same.
 */
export const openNewCustomer = (inputs: { name?: string } = {}) =>
  openDialog(() => import('./ModalCompleteCustomer.vue'), inputs)
