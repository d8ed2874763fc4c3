import type { Service } from '@api/models/services'
import type { Filter } from '@api/resource'
import { t } from '@/core/text/language'
import { formatDate } from '@/rules/dates'
import { carName, fullName } from '@/rules/names'

/** What is shown of an order to choose, and what choosing it brings: there may be thousands. */
export const shownOfOrder = {
  fields: { id: true, filesPrefix: true, date: true, customerId: true, vehicleId: true },
  include: [
    { relation: 'customer', scope: { fields: { id: true, name: true, lastname: true, cellphone: true, email: true } } },
    { relation: 'vehicle', scope: { fields: { id: true, brand: true, subbrand: true, year: true } } },
  ],
} satisfies Filter<Service>

/** The lines of a choice under the order's code. */
export const linesOf = ({ customer, vehicle, date }: Service) =>
  [fullName(customer), carName(vehicle, 'year', 'brand', 'subbrand'), formatDate(date, 'dd/MM/yy HH:mm')].filter(
    Boolean,
  )

export const orderText = ({ filesPrefix, vehicle }: Service) =>
  [`${t('Common.SERVICE')}: ${filesPrefix}`, carName(vehicle, 'subbrand', 'year')].filter(Boolean).join(' - ')
