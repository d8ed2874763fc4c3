import { openDialog } from '@/core/dialogs'
import ModalCompleteCustomer from './ModalCompleteCustomer.vue'

/** Creates a customer beside the screen that needs one. Gives the new one, or a stored one that turned out the same. */
export const openNewCustomer = () => openDialog(ModalCompleteCustomer)
