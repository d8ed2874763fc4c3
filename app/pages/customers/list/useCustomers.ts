import { computed } from 'vue'
import { Company } from '@api/models/accounts'
import type { Customer } from '@api/models/customers'
import type { Vehicle } from '@api/models/vehicles'
import { remove } from '@api/remove'
import type { Filter } from '@api/resource'
import { openNewVehicle, tellOwner } from '@/components/vehicles/openNewVehicle'
import { track } from '@/core/platform/analytics'
import { useAction } from '@/core/screen/action'
import { useLoad } from '@/core/screen/load'
import { ask } from '@/core/screen/questions'
import { t } from '@/core/text/language'
import { carName, fullName } from '@/rules/names'
import { readServed } from '../served'

const vehicles = {
  relation: 'vehicles',
  scope: {
    where: { deleted: false },
    fields: {
      id: true,
      customerId: true,
      brand: true,
      subbrand: true,
      plates: true,
      vin: true,
      year: true,
      storeId: true,
    },
  },
} as const
/** What they were charged for: orders, quotes and sales. */
const services = {
  relation: 'services',
  scope: {
    where: { deleted: false, price: { gt: 0 } },
    fields: { id: true, customerId: true, price: true, date: true },
    order: 'date DESC',
  },
} as const
const appUsers = { relation: 'appUsers', scope: { include: 'customerApp' } } as const

/** What a row shows, and what its dialogs ask of a customer. */
const fields: Filter<Customer>['fields'] = {
  id: true,
  customerType: true,
  name: true,
  lastname: true,
  alias: true,
  email: true,
  cellphone: true,
}

/** The workshop's customers with their vehicles, and what the list does with one of them. */
export function useCustomers() {
  const load = useLoad(async () => {
    const [customers, served] = await Promise.all([
      Company.customers({ filter: { where: { deleted: false }, fields, include: [vehicles, services, appUsers] } }),
      readServed(),
    ])
    return { customers, served }
  })
  const customers = computed(() => load.data?.customers ?? [])

  /** There may be thousands: each change replaces the one it concerns. */
  function patch(id: number, change: (customer: Customer) => Customer | undefined) {
    if (!load.data) return
    const changed = customers.value.flatMap((customer) => (customer.id === id ? (change(customer) ?? []) : customer))
    load.data = { ...load.data, customers: changed }
  }

  async function addVehicle() {
    const created = await openNewVehicle()
    if (!created) return
    tellOwner(created)
    patch(created.customerId, (customer) => {
      const others = customer.vehicles?.filter(({ id }) => id !== created.id) ?? []
      return { ...customer, vehicles: [...others, created] }
    })
  }

  const { run: removeVehicle } = useAction(
    async (vehicle: Vehicle, owner: Customer) => {
      await remove('vehicles', vehicle)
      patch(owner.id, (customer) => ({
        ...customer,
        vehicles: customer.vehicles?.filter(({ id }) => id !== vehicle.id),
      }))
      void track('vehicles delete')
    },
    { done: 'ALERTS.DELETED_VEHICLE' },
  )
  async function askVehicle(vehicle: Vehicle, owner: Customer) {
    const text = `${t('Vehicle.ALL_INFO_REGISTERED')} ${carName(vehicle)}${t('Vehicle.WISH_TO_CONTINUE')}`
    const question = { title: 'Vehicle.DELETE_VEHICLE', text, icon: 'warning', danger: true } as const
    if (await ask({ ...question, yes: 'Common.DELETE' })) await removeVehicle(vehicle, owner)
  }

  const { run: removeCustomer } = useAction(
    async (customer: Customer) => {
      await remove('customers', customer)
      patch(customer.id, () => undefined)
    },
    { done: 'ALERTS.CUSTOMER_DELETE' },
  )
  async function askCustomer(customer: Customer) {
    const text = `${t('Customers.TEXT')} ${fullName(customer)}${t('Vehicle.WISH_TO_CONTINUE')}`
    const question = { title: 'Customers.DELETE_CUSTOMER', text, icon: 'warning', danger: true } as const
    if (await ask({ ...question, yes: 'Common.DELETE' })) await removeCustomer(customer)
  }

  return { load, customers, patch, addVehicle, askVehicle, askCustomer }
}
