import type { Appointment } from '@api/models/messages'
import type { Customer } from '@api/models/customers'
import { later } from '@/components/page/later'
import { openDialog } from '@/core/screen/dialogs'

export interface AppointmentStart {
  /** When a new one begins; now unless given. */
  date?: Date
  /** The whole record: phone and e-mail are taken from it. */
  customer?: Customer
  vehicleId?: number | null
  serviceId?: number
  /** An appointment to change. The dialog reads it itself. */
  appointment?: Pick<Appointment, 'id'>
  /** It has passed: it may be looked at and deleted, but not changed. */
  resume?: boolean
}

/** Makes or changes an appointment, and gives it as saved, a deleted one with `deleted`. */
export async function openAppointment(start: AppointmentStart = {}): Promise<Appointment | undefined> {
  let stored: Appointment | undefined
  const onStored = (appointment: Appointment) => (stored = appointment)
  const saved = await openDialog(() => import('./dialog/NewAppointmentModal.vue'), { start, onStored })
  // Its reminder may have failed, and the person have left it at that.
  return saved ?? stored
}

/** The reminders of all orders. On the dashboard the most distant come first. */
export const RemindersTable = later(() => import('./reminders/RemindersTable.vue'))
