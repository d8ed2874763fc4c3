import { Company, type Status, type StatusEntry } from '@api/models/accounts'
import { t } from '@/core/text/language'
import { currentUser } from './session'

/** Descriptions of the statuses that every workshop has, in the order of their ids. */
const builtIn = [
  ['Recibido', 'ServiceStatus.RECEIVED'],
  ['Autorizado', 'ServiceStatus.AUTHORIZED'],
  ['Proceso', 'ServiceStatus.IN_PROGRESS'],
  ['Terminado', 'ServiceStatus.FINISHED'],
  ['Entregado', 'ServiceStatus.DELIVERED'],
  ['Cancelado', 'ServiceStatus.CANCELLED'],
] as const

export const isOfOrders = ({ type }: Status) => type === 0

/** The list as it is stored, with the statuses that are not shown. Staff have their workshop's. */
export async function readStatusList(): Promise<Status> {
  const own = { include: 'statusList', fields: { id: true } } as const
  const include = ['statusList' as const, { relation: 'company', scope: own } as const]
  const { company, statusList } = await Company.getCurrent({ filter: { ...own, include } })
  return (company?.statusList ?? statusList)!.find(isOfOrders)!
}

/** All statuses that the workshop shows, "authorised" among them. */
export const shownStatuses = (): StatusEntry[] =>
  currentUser.statusList?.[0]?.statusList.filter((entry) => entry.show) ?? []

/** The statuses that the workshop gives its orders. No order is ever put into "authorised", 1. */
export const statuses = () => shownStatuses().filter((entry) => entry.id !== 1)

/** A status in the user's language, by its description. The workshop's own names are shown as typed. */
export function statusText(description: string): string {
  const key = builtIn.find(([name]) => name === description)?.[1]
  return key ? t(key) : description
}

/** What the workshop calls an order's status. */
export function statusName(status: number | string): string {
  const code = Number(status)
  if (code === -1) return t('Common.QUOTATION')
  const description = shownStatuses().find((entry) => entry.id === code)?.description ?? builtIn[code]?.[0]
  return statusText(description ?? 'no status')
}
