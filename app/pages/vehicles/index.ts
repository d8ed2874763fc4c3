import type { Customer } from '@api/models/customers'
import { later } from '@/components/page/later'
import { openDialog } from '@/core/screen/dialogs'

/** The vehicles in the workshop; its `dashboard` form shows those that have been there longest. */
export const VehiclesOnFloorTable = later(() => import('./list/VehiclesOnFloorTable.vue'))

/** Changes a vehicle of a customer, whose record brings its `stores`. Gives the vehicle as stored. */
export const openVehicle = (inputs: { vehicleId: number; customer: Customer }) =>
  openDialog(() => import('./form/ModalVehicle.vue'), inputs)
