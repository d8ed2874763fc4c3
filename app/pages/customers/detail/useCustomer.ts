import { computed } from 'vue'
import { Company } from '@api/models/accounts'
import { Customer, type CustomerStore } from '@api/models/customers'
import type { Vehicle } from '@api/models/vehicles'
import { openNewVehicle, tellOwner } from '@/components/vehicles/openNewVehicle'
import { currentUser } from '@/core/account/session'
import { useAction } from '@/core/screen/action'
import { useLoad } from '@/core/screen/load'
import { param } from '@/core/screen/navigation'
import { useRecord } from '@/core/screen/record'
import { openVehicle } from '@/pages/vehicles'
import { CANCELLED } from '@/rules/status'
import { readServed, seenVehicles } from '../served'

const vehicles = { relation: 'vehicles', scope: { where: { deleted: { neq: true } } } } as const
const appointments = { relation: 'appointments', scope: { fields: { id: true, customerId: true } } } as const

/** The customer of the address, with all that the workshop has of them. */
export function useCustomer() {
  const id = Number(param('id'))
  const load = useRecord('clients.list', async () => {
    const services = {
      relation: 'services',
      scope: {
        where: { companyId: currentUser.companyId, deleted: false, status: { neq: CANCELLED } },
        include: [
          { relation: 'vehicle', scope: { fields: { id: true, brand: true, subbrand: true, year: true } } },
          'serviceParts',
          'serviceMasters',
        ],
        order: 'date DESC',
      },
    } as const
    const include = [
      'stores' as const,
      appointments,
      vehicles,
      { ...services, scope: { ...services.scope, include: [...services.scope.include] } },
    ]
    const [[found], served] = await Promise.all([
      Company.customers({ filter: { where: { id }, include } }),
      readServed(),
    ])
    return found && { ...found, vehicles: seenVehicles(found, served) }
  })
  const customer = computed(() => load.data)
  const balance = useLoad(() => Customer.getCustomerBalance({ id }))
  const memos = useLoad(() =>
    Company.creditMemos({ filter: { where: { customerId: id, deleted: false }, include: 'expenses' } }),
  )
  const change = (changes: Partial<Customer>) => (load.data = { ...load.data!, ...changes })

  /** A vehicle as it is now: one that has moved to somebody else is gone from here. */
  function show(vehicle: Vehicle | undefined) {
    if (!vehicle) return
    const others = load.data!.vehicles!
    const known = others.some((other) => other.id === vehicle.id)
    const list = known
      ? others.map((other) => (other.id === vehicle.id ? { ...other, ...vehicle } : other))
      : [...others, vehicle]
    change({ vehicles: list.filter(({ customerId }) => customerId === id) })
  }
  async function addVehicle() {
    const vehicle = await openNewVehicle({ customerId: id })
    show(vehicle)
    if (vehicle && vehicle.customerId !== id) tellOwner(vehicle)
  }
  const editVehicle = async (vehicle: Vehicle) =>
    show(await openVehicle({ vehicleId: vehicle.id, customer: load.data! }))
  const changeStores = (stores: CustomerStore[]) => change({ stores })

  const { run: linkBillingCustomer, busy: linking } = useAction(
    async () => {
      const { uuid_factura } = load.data!
      const answer = await Company.createBillingCustomer({ id: currentUser.companyId, customerId: id, uuid_factura })
      if (!answer.uuid_factura) throw new Error('The provider refuses the customer')
      change({ uuid_factura: answer.uuid_factura })
    },
    { done: 'ALERTS.CUSTOMER_LINKED_TO_BILLING', failed: 'ALERTS.SOMETHINGS_WRONG_2' },
  )

  return { load, customer, balance, memos, addVehicle, editVehicle, changeStores, linkBillingCustomer, linking }
}
