import type { Employee } from '@api/models/finance'
import { openDialog } from '@/core/screen/dialogs'

/** Asks for one of the employees given. */
export const chooseEmployee = (employees: Employee[]) =>
  openDialog(() => import('./ModalChooseEmployee.vue'), { employees })
