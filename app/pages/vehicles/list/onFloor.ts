import { Company } from '@api/models/accounts'
import type { Vehicle } from '@api/models/vehicles'
import type { Column } from '@/components/tables/RecordTable.vue'
import { go } from '@/core/screen/navigation'
import { tellMissing } from '@/core/screen/questions'
import { t } from '@/core/text/language'
import { wholeDays } from '@/rules/dates'
import { carName, fullName } from '@/rules/names'
import { CANCELLED, DELIVERED, QUOTE } from '@/rules/status'

/** Days since its first open order was received. */
export const daysOnFloor = ({ services }: Vehicle, now = Date.now()) =>
  services?.[0] ? wholeDays(services[0].date, now) : undefined

/** The longest in the workshop: of more than six the dashboard shows five. */
export function longestOnFloor(vehicles: Vehicle[]): Vehicle[] {
  const days = (vehicle: Vehicle) => daysOnFloor(vehicle) ?? -1
  const sorted = [...vehicles].sort((one, other) => days(other) - days(one))
  return sorted.length > 6 ? sorted.slice(0, 5) : sorted
}

/** Opens the newest order that is neither delivered nor cancelled: later ones may be quotes or sales. */
export async function openCurrentOrder({ id: vehicleId }: Vehicle) {
  const closed = [QUOTE, DELIVERED, CANCELLED].map((status) => ({ status: { neq: status } }))
  const where = { vehicleId, deleted: false, and: [...closed, { serviceType: { neq: 1 } }] }
  const [order] = await Company.services({ filter: { fields: { id: true }, where, order: 'date DESC', limit: 1 } })
  await (order ? go('services.show', { id: order.id }) : tellMissing())
}

const owner: Column<Vehicle> = {
  name: 'owner',
  title: 'Common.CUSTOMER',
  text: ({ customer }) => [fullName(customer), customer?.cellphone].filter(Boolean).join(' '),
  filter: true,
  card: true,
}
const vehicle: Column<Vehicle> = {
  name: 'vehicle',
  title: 'Common.VEHICLE',
  text: (row) => [carName(row), row.plates, row.vin].filter(Boolean).join(' '),
  filter: true,
  wide: true,
  card: true,
}
const kilometers: Column<Vehicle> = {
  title: 'Common.KM',
  text: (row) => row.kilometers?.toLocaleString('en-US'),
  sort: (row) => row.kilometers,
  right: true,
}
const days = (): Column<Vehicle> => ({
  name: 'since',
  title: `${t('Common.DAYS')} ${t('Common.IN_SERVICE').toLowerCase()}`,
  text: (row) => daysOnFloor(row),
  sort: (row) => daysOnFloor(row),
  filter: true,
  right: true,
  card: true,
})

export const columns = () => [owner, vehicle, kilometers, days()]
/** Few enough to need no filters. */
export const dashboardColumns = () => [owner, vehicle, days()].map((column) => ({ ...column, filter: false }))
