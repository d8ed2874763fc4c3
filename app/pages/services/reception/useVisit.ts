import { computed, watch } from 'vue'
import { Company } from '@api/models/accounts'
import type { Vehicle } from '@api/models/vehicles'
import { useCustomerVehicle } from '@/components/vehicles/useCustomerVehicle'
import { track } from '@/core/platform/analytics'
import { useLoad } from '@/core/screen/load'
import { CANCELLED, QUOTE } from '@/rules/status'

/** The orders of a vehicle, newest first, but neither quotes nor what was cancelled. */
const readOrders = (vehicleId: number) =>
  Company.services({
    filter: {
      where: { vehicleId, deleted: false, and: [{ status: { gt: QUOTE } }, { status: { neq: CANCELLED } }] },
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

/** Who brings which vehicle, and what was done to it before. */
export function useVisit() {
  const { takeVehicle, ...visitor } = useCustomerVehicle()
  const { vehicle } = visitor
  const orders = useLoad(async () => (vehicle.value ? readOrders(vehicle.value.id) : []))
  const previousOrders = computed(() => orders.data ?? [])
  const isInWorkshop = computed(() => previousOrders.value.some(({ finishedAt }) => !finishedAt))

  watch(
    () => vehicle.value?.id,
    () => {
      orders.data = []
      void orders.reload()
    },
  )
  async function findVehicle(found: Vehicle) {
    void track('service new search by vehicle')
    await takeVehicle(found)
  }
  return { ...visitor, previousOrders, isInWorkshop, findVehicle }
}
