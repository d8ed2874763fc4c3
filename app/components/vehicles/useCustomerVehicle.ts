import { ref, watch } from 'vue'
import { Company } from '@api/models/accounts'
import type { Customer } from '@api/models/customers'
import { Vehicle } from '@api/models/vehicles'
import { useAction } from '@/core/screen/action'
import { useLatest } from '@/core/screen/latest'
import { useLoad } from '@/core/screen/load'
import { param, setQuery } from '@/core/screen/navigation'
import { openNewVehicle, tellDeleted } from './openNewVehicle'

/** Who comes with which vehicle. Choosing either fills in what is known of the other, and the address keeps both. */
export function useCustomerVehicle() {
  const customer = ref<Customer | null>()
  const vehicle = ref<Vehicle | null>()
  /** The customer's, once they are read. */
  const vehicles = ref<Vehicle[]>()

  const given = { customer: Number(param('customerId')), vehicle: Number(param('vehicleId')) }

  const latestVehicles = useLatest()
  /** Chooses the vehicle that the address names, if it is one of the customer's, or else the only one. */
  const { reload: readVehicles } = useLoad(async () => {
    const customerId = customer.value?.id
    vehicles.value = undefined
    vehicles.value = await latestVehicles(async () =>
      customerId ? Vehicle.find({ filter: { where: { deleted: false, customerId } } }) : undefined,
    )
    const found = vehicles.value ?? []
    // The one meant for this customer may have moved to another: any other would be a guess.
    const isGone = given.vehicle && customerId === given.customer
    vehicle.value ??= found.find(({ id }) => id === given.vehicle) ?? (found.length === 1 && !isGone ? found[0] : null)
    return found
  })
  watch(
    () => customer.value?.id,
    (customerId) => {
      if (vehicle.value?.customerId !== customerId) vehicle.value = null
      tellDeleted(customer.value)
      void readVehicles()
    },
  )
  watch([customer, vehicle], () => setQuery({ customerId: customer.value?.id, vehicleId: vehicle.value?.id }))

  /** Takes a vehicle with whoever owns it. */
  const { run: takeVehicle } = useAction(async (taken: Vehicle) => {
    const { customerId } = taken
    if (customerId !== customer.value?.id) customer.value = await Company.customers.findById({ fk: customerId })
    vehicle.value = taken
  })
  async function createVehicle(searched?: string) {
    const created = await openNewVehicle({ customerId: customer.value?.id, searched })
    if (!created) return
    // It may be one that was there already.
    const isListed = vehicles.value?.some(({ id }) => id === created.id)
    if (created.customerId === customer.value?.id && !isListed) vehicles.value?.push(created)
    await takeVehicle(created)
  }

  const { run: open } = useAction(async () => {
    if (!given.customer) return takeVehicle(await Vehicle.findById({ id: given.vehicle }))
    const [found] = await Company.customers({ filter: { where: { id: given.customer }, limit: 1 } })
    customer.value = found
  })
  if (given.customer || given.vehicle) void open()

  return { customer, vehicle, vehicles, takeVehicle, createVehicle }
}
