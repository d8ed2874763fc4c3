import type { Vehicle } from '@api/models/vehicles'
import { edition } from '@/core/platform/edition'

/** The standard edition's boats share their code with the partner's trucks, but not the picture. */
const isBoat = ({ vehicleType }: Vehicle) => vehicleType === 4 && !edition.partner

/** The picture on which a vehicle's damage is marked. */
export function viewsOf(vehicle: Vehicle): string {
  const picture = isBoat(vehicle) ? 6 : vehicle.vehicleSubtype
  return `assets/images/${picture ? `vehicle_views/${picture}` : 'car.views'}.jpg`
}
