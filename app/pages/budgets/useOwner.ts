import { shallowRef, type Ref } from 'vue'
import { Company } from '@api/models/accounts'
import type { Customer } from '@api/models/customers'
import { Vehicle } from '@api/models/vehicles'
import { openNewVehicle, tellDeleted } from '@/components/vehicles/openNewVehicle'
import { useAction } from '@/core/screen/action'
import { useLatest } from '@/core/screen/latest'

export interface Owned {
  customerId?: number | null
  customer?: Customer
  vehicleId?: number | null
  vehicle?: Vehicle
}

/** Whose vehicle a quote or an order is for. Each choice keeps the other one right. */
export function useOwner(record: Ref<Owned | undefined>) {
  /** The customer's, once they have arrived. */
  const vehicles = shallowRef<Vehicle[]>()

  const latest = useLatest()
  async function loadVehicles() {
    const { customerId } = record.value!
    const where = { deleted: false, customerId }
    vehicles.value = undefined
    const found = await latest(async () => (customerId ? Vehicle.find({ filter: { where } }) : []))
    vehicles.value = found
    const { vehicleId, vehicle } = record.value!
    // One of somebody else's, or gone: nothing is known of it but its id.
    if (customerId && vehicleId && !vehicle && !found.some(({ id }) => id === vehicleId)) chooseVehicle(null)
  }
  // A failed read leaves the record its vehicle.
  const readVehicles = () => loadVehicles().catch(() => undefined)

  function chooseVehicle(vehicle: Vehicle | null) {
    record.value!.vehicle = vehicle ?? undefined
    record.value!.vehicleId = vehicle?.id ?? null
  }
  function chooseCustomer(customer: Customer | null) {
    const { vehicle, customerId } = record.value!
    if (customer?.id !== (vehicle ? vehicle.customerId : customerId)) chooseVehicle(null)
    record.value!.customer = customer ?? undefined
    record.value!.customerId = customer?.id ?? null
    tellDeleted(customer)
    void readVehicles()
  }
  /** Takes a vehicle with whoever owns it: it may have been there already, or got its customer in the dialog. */
  const { run: takeVehicle } = useAction(async (vehicle: Vehicle) => {
    const { customerId } = vehicle
    if (customerId && customerId !== record.value!.customerId)
      chooseCustomer(vehicle.customer ?? (await Company.customers.findById({ fk: customerId })))
    else vehicles.value = [vehicle, ...(vehicles.value ?? []).filter(({ id }) => id !== vehicle.id)]
    chooseVehicle(vehicle)
  })
  async function newVehicle() {
    const vehicle = await openNewVehicle({ customerId: record.value!.customerId ?? undefined })
    if (vehicle) await takeVehicle(vehicle)
  }

  return { vehicles, readVehicles, chooseCustomer, chooseVehicle, newVehicle }
}
