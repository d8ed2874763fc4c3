import { computed } from 'vue'
import { Vehicle } from '@api/models/vehicles'
import { currentUser } from '@/core/account/session'
import { param } from '@/core/screen/navigation'
import { useRecord } from '@/core/screen/record'
import { t } from '@/core/text/language'

/** The vehicle of the address with its owner and the account's orders of it. */
export function useVehicle() {
  const load = useRecord('vehicles.list', () => {
    const services = {
      relation: 'services',
      scope: {
        fields: { id: true, price: true, status: true, date: true },
        where: { deleted: false, companyId: currentUser.companyId },
      },
    } as const
    return Vehicle.findById({ id: param('id')!, filter: { include: ['customer', services] } })
  })
  const vehicle = computed({ get: () => load.data, set: (changed) => (load.data = changed) })

  /** What is known of it, by its type: 1 a car, 2 a motorcycle. */
  const facts = computed(() => {
    const car = load.data
    if (!car) return []
    return [
      { title: 'Common.PLATES', text: car.hasNoPlates ? t('Vehicle.NO_PLATES') : car.plates?.toUpperCase() },
      { title: 'Common.ALIAS', text: car.alias },
      { title: 'Common.BRAND', text: car.brand },
      { title: 'Common.SUBBRAND', text: car.subbrand },
      { title: 'Common.YEAR', text: car.year },
      { title: 'Vehicle.COLOR', text: car.color },
      { title: 'Vehicle.SECONDARY_COLOR', text: car.color2 },
      { title: 'Common.KM', text: car.kilometers?.toLocaleString('en-US') },
      { title: 'Vehicle.VIN_2', text: car.vin },
      ...(car.vehicleType === 1
        ? [
            { title: 'Vehicle.TRANSMISSION', text: car.transmission },
            { title: 'Vehicle.HOLOGRAM', text: car.engomado },
            { title: 'Vehicle.ENGINE_BRAND', text: car.motorBrand },
          ]
        : []),
      ...(car.vehicleType === 2
        ? [
            { title: 'Vehicle.TEAM', text: car.team },
            { title: 'Vehicle.DISPLACEMENT', text: car.displacement },
          ]
        : []),
    ]
  })
  return { load, vehicle, facts }
}
