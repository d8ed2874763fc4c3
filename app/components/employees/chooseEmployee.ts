import type { Employee } from '@api/models/finance'
import { openDialog } from '@/core/screen/dialogs'
import ModalChooseEmployee from './ModalChooseEmployee.vue'

/** Asks for one of the employees given. */
export const chooseEmployee = (employees: Employee[]) => openDialog(ModalChooseEmployee, { employees })
