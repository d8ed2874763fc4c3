import { computed, ref, watch } from 'vue'
import { Company } from '@api/models/accounts'
import type { Customer } from '@api/models/customers'
import type { Service } from '@api/models/services'
import { Vehicle } from '@api/models/vehicles'
import { openNewVehicle } from '@/components/vehicles/openNewVehicle'
import { useAction } from '@/core/screen/action'
import { track } from '@/core/platform/analytics'
import { useLatest } from '@/core/screen/latest'
import { param, setQuery } from '@/core/screen/navigation'
import { useLoad } from '@/core/screen/load'

/** The orders of a vehicle, newest first, but neither quotes nor what was cancelled. */
const readOrders = (vehicleId: number) =>
  Company.services({
    filter: {
      where: { vehicleId, deleted: false, and: [{ status: { gt: -1 } }, { status: { lt: 5 } }] },
      order: 'date DESC',
      limit: 10,
      fields: {
        id: true,
        date: true,
        price: true,
        status: true,
        finishedAt: true,
        kilometers: true,
        filesPrefix: true,
      },
      include: ['serviceParts', 'serviceMasters'],
    },
  })

/** Who brings which vehicle. Choosing either fills in what is known of the other, and the address keeps both. */
export function useVisit() {
  const customer = ref<Customer | null>()
  const vehicle = ref<Vehicle | null>()
  /** The customer's, once they are read. */
  const vehicles = ref<Vehicle[]>()
  const previousOrders = ref<Service[]>([])
  const isInWorkshop = computed(() => previousOrders.value.some(({ finishedAt }) => !finishedAt))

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
    vehicle.value ??= found.find(({ id }) => id === given.vehicle) ?? (found.length === 1 ? found[0] : null)
  })
  watch(
    () => customer.value?.id,
    (customerId) => {
      if (vehicle.value?.customerId !== customerId) vehicle.value = null
      void readVehicles()
    },
  )
  const latestOrders = useLatest()
  watch(
    () => vehicle.value?.id,
    async (vehicleId) => {
      previousOrders.value = []
      previousOrders.value = await latestOrders(async () => (vehicleId ? readOrders(vehicleId) : [])).catch(() => [])
    },
  )
  watch([customer, vehicle], () => setQuery({ customerId: customer.value?.id, vehicleId: vehicle.value?.id }))

  /** Takes a vehicle with whoever owns it. */
  const { run: takeVehicle } = useAction(async (taken: Vehicle) => {
    const { customerId } = taken
    if (customerId !== customer.value?.id) customer.value = await Company.customers.findById({ fk: customerId })
    vehicle.value = taken
  })
  async function findVehicle(found: Vehicle) {
    void track('service new search by vehicle')
    await takeVehicle(found)
  }
  async function createVehicle() {
    const created = await openNewVehicle({ customerId: customer.value?.id })
    if (!created) return
    // It may be one that was there already.
    const isListed = vehicles.value?.some(({ id }) => id === created.id)
    if (created.customerId === customer.value?.id && !isListed) vehicles.value?.push(created)
    await takeVehicle(created)
  }

  const { run: open } = useAction(async () => {
    if (!given.customer) return findVehicle(await Vehicle.findById({ id: given.vehicle }))
    const [found] = await Company.customers({ filter: { where: { id: given.customer }, limit: 1 } })
    customer.value = found
  })
  if (given.customer || given.vehicle) void open()

  return { customer, vehicle, vehicles, previousOrders, isInWorkshop, findVehicle, createVehicle }
}
