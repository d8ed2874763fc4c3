import type { Appointment } from '@api/models/messages'
import type { Customer } from '@api/models/customers'
import { tellNotBuiltYet } from '@/core/screen/notBuiltYet'

export interface AppointmentStart {
  date?: Date
  customer?: Customer
  vehicleId?: number | null
  serviceId?: number
  /** An appointment to change. */
  appointment?: Appointment
}

/** Makes or changes an appointment, and gives it as saved. */
export async function openAppointment(_: AppointmentStart): Promise<Appointment | undefined> {
  await tellNotBuiltYet()
  return undefined
}
