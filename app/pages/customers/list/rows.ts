import type { Customer } from '@api/models/customers'
import type { Vehicle } from '@api/models/vehicles'
import type { Column } from '@/components/tables/RecordTable.vue'
import { t } from '@/core/text/language'
import { formatDate, fromNow } from '@/rules/dates'
import { currency } from '@/rules/money'
import { carName, fullName } from '@/rules/names'
import { seenVehicles } from '../served'

/** A customer with one of its vehicles, or without any. */
export interface Row {
  id: string
  customer: Customer
  vehicle?: Vehicle
}

/** One row for each vehicle that the account sees. Of a fleet that it does not serve there is none. */
export const rowsOf = (customers: Customer[], served?: Set<number>): Row[] =>
  customers.flatMap((customer): Row[] => {
    const vehicles = seenVehicles(customer, served)
    if (vehicles.length) return vehicles.map((vehicle) => ({ id: `${customer.id}-${vehicle.id}`, customer, vehicle }))
    return served && customer.customerType === 1 ? [] : [{ id: String(customer.id), customer }]
  })

/** Those who were ever charged for something. */
export const frequentRows = (customers: Customer[]): Row[] =>
  customers.filter(({ services }) => services?.length).map((customer) => ({ id: String(customer.id), customer }))

export const carText = (vehicle: Vehicle) =>
  [carName(vehicle, 'brand', 'subbrand'), vehicle.year].filter(Boolean).join(', ')

const charged = ({ customer }: Row) => customer.services ?? []
const totalCharged = (row: Row) => charged(row).reduce((sum, { price }) => sum + price, 0)
const last = (row: Row) => charged(row)[0]?.date
const yearText = ({ vehicle }: Row) => (vehicle ? (vehicle.year ?? 'sin año') : 'N/A')
const lastText = (row: Row) =>
  last(row) ? `${formatDate(last(row), 'dd/MM/yy HH:mm')} (${fromNow(last(row))})` : 'N/A'

/** `frequent`: the customers are ranked by what they were charged. */
export const columns = (frequent: boolean): Column<Row>[] => [
  {
    name: 'name',
    title: 'Common.CUSTOMER',
    text: ({ customer }) =>
      [fullName(customer), customer.alias, customer.email, customer.cellphone].filter(Boolean).join(' '),
    filter: true,
    wide: true,
    card: true,
  },
  {
    name: 'email',
    title: 'Pages-searchservice.EMAIL',
    text: ({ customer }) => customer.email,
    filter: true,
    show: false,
  },
  {
    name: 'vehicle',
    title: 'Common.VEHICLE',
    text: ({ vehicle }) =>
      vehicle
        ? [carText(vehicle), vehicle.plates || t('Vehicle.NO_PLATES'), vehicle.vin].filter(Boolean).join(' ')
        : t('Common.NO_VEHICLE'),
    filter: true,
    wide: true,
    show: !frequent,
    card: true,
  },
  {
    name: 'plates',
    title: 'Common.PLATES',
    text: ({ vehicle }) => (vehicle ? vehicle.plates?.toUpperCase() : t('Common.NO_VEHICLE')),
    filter: true,
    show: false,
  },
  { name: 'year', title: 'Common.YEAR', text: yearText, show: false },
  {
    name: 'apps',
    title: 'Common.APP_USERS',
    text: ({ customer }) => customer.appUsers?.length ?? 0,
    show: !frequent,
    right: true,
  },
  {
    name: 'orders',
    title: 'CLIENTS_LIST.TOTAL_ORDERS',
    text: (row) => charged(row).length,
    show: frequent,
    right: true,
  },
  {
    name: 'total',
    title: 'CUSTOMER_SHOW.TOTAL_CHARGED',
    text: (row) => currency(totalCharged(row)),
    sort: totalCharged,
    show: frequent,
    right: true,
    card: frequent,
  },
  {
    name: 'last',
    title: 'CUSTOMER_SHOW.LAST_SERVICE',
    text: lastText,
    sort: (row) => new Date(last(row) ?? 0),
    show: frequent,
    card: frequent,
  },
]
