import { ref, shallowRef } from 'vue'
import { Company } from '@api/models/accounts'
import type { Repair, Service } from '@api/models/services'
import { Vehicle } from '@api/models/vehicles'
import { openNewVehicle } from '@/components/vehicles/openNewVehicle'
import { useAction } from '@/core/screen/action'
import { deepCopy } from '@/core/screen/draft'
import { useLatest } from '@/core/screen/latest'
import { go, goBack, param } from '@/core/screen/navigation'
import { choose, tellMissing } from '@/core/screen/questions'
import { useLoad } from '@/core/screen/load'
import { guardWork } from '@/core/screen/unsaved'
import { convertToNumber } from '@/rules/money'
import { editedPrice, editedRepairs, packagesPrice } from '@/rules/price'
import { useRepairs, type EditedRepair } from '../../budgets'
import { bare, markDeleted, prepare } from './editedRepair'
import { readOrder } from './readOrder'
import { useSave } from './useSave'

/** The order whose repairs, customer and price are edited. */
export function useEdit() {
  const id = Number(param('id'))
  const order = ref<Service>()
  /** As it was read, and its repairs as this screen began to edit them. */
  let before: { order: Service; repairs: Repair[] }
  /** The customer's, once they have arrived. */
  const vehicles = shallowRef<Vehicle[]>()
  const repairs = () => (order.value?.servicePackages ?? []) as EditedRepair[]

  function calculate() {
    if (!order.value) return
    // Every line of an order stands in one of its repairs.
    Object.assign(order.value, { partsPrice: 0, mastersPrice: 0 })
    order.value.packagesPrice = packagesPrice(editedRepairs(order.value))
    order.value.labour = convertToNumber(order.value.labour)
    order.value.price = editedPrice(order.value)
  }
  const added = () => ({ isNewPackage: true, ...(order.value?.authorized && { customerApproval: true }) })
  const { keepEditor, pick, add, takeOut, closeAll } = useRepairs(repairs, added, calculate)

  const latest = useLatest()
  async function loadVehicles() {
    const { customerId } = order.value!
    const where = { deleted: false, customerId }
    vehicles.value = undefined
    const found = await latest(async () => (customerId ? Vehicle.find({ filter: { where } }) : []))
    vehicles.value = found
    if (!found.some(({ id }) => id === order.value!.vehicleId)) chooseVehicle(null)
  }
  // A failed read leaves the order its vehicle.
  const readVehicles = () => loadVehicles().catch(() => undefined)

  function chooseVehicle(vehicle: Vehicle | null) {
    order.value!.vehicle = vehicle ?? undefined
    order.value!.vehicleId = vehicle?.id ?? null
  }
  function chooseCustomer(customer: Service['customer'] | null) {
    if (customer?.id !== order.value!.customerId) chooseVehicle(null)
    order.value!.customer = customer ?? undefined
    order.value!.customerId = customer?.id ?? null
    void readVehicles()
  }
  /** Takes a vehicle with whoever owns it: it may have been there already, or got its customer in the dialog. */
  const { run: takeVehicle } = useAction(async (vehicle: Vehicle) => {
    const { customerId } = vehicle
    if (customerId && customerId !== order.value!.customerId)
      chooseCustomer(vehicle.customer ?? (await Company.customers.findById({ fk: customerId })))
    else vehicles.value = [vehicle, ...(vehicles.value ?? []).filter(({ id }) => id !== vehicle.id)]
    chooseVehicle(vehicle)
  })
  async function newVehicle() {
    const vehicle = await openNewVehicle({ customerId: order.value!.customerId ?? undefined })
    if (vehicle) await takeVehicle(vehicle)
  }

  async function load() {
    const [found] = await readOrder(id)
    if (!found) {
      await tellMissing()
      return go('services.list')
    }
    if (found.serviceType === 1) return go('sales.edit', { id })
    const stored = deepCopy(found)
    const counts = new Set<Repair>(editedRepairs(found))
    const repairs = found.servicePackages?.map((repair) => ({ ...prepare(repair), noApproved: !counts.has(repair) }))
    found.servicePackages = repairs as Service['servicePackages']
    before = deepCopy({ order: stored, repairs: repairs ?? [] })
    order.value = found
    calculate()
    void readVehicles().then(() => (untouched = content()))
    if (!found.closed) return
    await choose({ title: 'ALERTS.ORDER_CLOSE', text: 'ALERTS.TEXT_17', icon: 'info', buttons: { ok: 'Ok' } })
  }

  /** A new repair just goes. A stored one is marked, with its lines as they are stored, until the order is saved. */
  async function remove(repair: EditedRepair) {
    if (!repair.toEdit) return takeOut(repair)
    const stored = before.order.servicePackages?.find(({ id }) => id === repair.id) ?? repair
    const inStock = prepare(stored).parts?.some((line) => line.id && line.partId)
    const answer = inStock
      ? await choose({
          title: 'ALERTS.RETURN_PARTS',
          text: 'ALERTS.WANT_TO_RE_INCLUDE',
          icon: 'info',
          buttons: { keep: 'ALERTS.NOT_GIVE_BACK', back: 'ALERTS.GIVE_BACK' },
        })
      : 'back'
    Object.assign(repair, markDeleted(stored, answer === 'back'))
    calculate()
  }

  /** Something was typed, or a photo chosen. */
  const typed = ref(false)
  /** Everything that a save would send, and how it was when the screen had read it. */
  const content = () => JSON.stringify({ ...order.value, servicePackages: repairs().map(bare) })
  let untouched: string | undefined
  const letGo = guardWork(() => typed.value || (!!untouched && content() !== untouched))

  const leave = async () => letGo() && go('services.show', { id }, { activeTab: 2 })
  const { save, busy } = useSave(id, { order, before: () => before, repairs, closeAll, leave })

  const reading = useLoad(load)
  const cancel = () => letGo() && goBack()
  return {
    typed,
    reading,
    cancel,
    order,
    vehicles,
    repairs,
    calculate,
    keepEditor,
    pick,
    add,
    remove,
    chooseCustomer,
    chooseVehicle,
    newVehicle,
    save,
    busy,
  }
}
