import type { Service_masters } from '@api/models/services'
import { convertToNumber } from './money'

export type Task = Service_masters

export const APPROVED = 4

/** A rejected task begins anew. */
export const nextStatus = (status: number) => (status >= 5 ? 1 : status + 1)

/** Hours as the board shows them. */
export const workedHours = ({ workedMinutes = 0 }: Pick<Task, 'workedMinutes'>) =>
  Math.round((workedMinutes / 60) * 100) / 100

/** Why a task cannot be paid to this employee yet; any employee will do as long as no other task is ticked. */
export function whyNotPayable(
  { service, status, employeeId, cost }: Pick<Task, 'service' | 'status' | 'employeeId' | 'cost'>,
  payee?: number,
): string | undefined {
  if (service && (service.deleted || ![3, 4].includes(Number(service.status)))) return 'ALERTS.SERVICE_FINISHED'
  if (status !== APPROVED) return 'ALERTS.TASK_MUST_BE_APPROVED'
  if (!employeeId) return 'ALERTS.TASK_MUST_BE_ASSIGNED'
  if (payee && employeeId !== payee) return 'ALERTS.TASKS_OF_SAME_EMPLOYEE'
  if (!convertToNumber(cost)) return 'ALERTS.TASK_MUST_HAVE_COST'
  return undefined
}

/** Groups of order statuses. What the workshop has added lies between received and finished. */
export type OrderGroup = 'received' | 'inProcess' | 'finished'
export function orderGroup(status: number | string): OrderGroup | undefined {
  const code = Number(status)
  if (code < 0) return undefined
  if (code === 0) return 'received'
  return code === 4 || code === 5 ? 'finished' : 'inProcess'
}

export interface TaskFilter {
  range?: { startDate: Date; endDate: Date }
  /** 0 stands for unassigned tasks. Without it everybody's pass, also of people who have left. */
  employees?: number[]
  statuses: number[]
  /** Without it also tasks of quotes pass. */
  orders?: OrderGroup[]
}

export function passes({ createdAt, employeeId, status, service }: Task, filter: TaskFilter): boolean {
  const { range, employees, statuses, orders } = filter
  const created = +new Date(createdAt)
  if (range && !(created > +range.startDate && created < +range.endDate)) return false
  if (employees && !employees.includes(employeeId ?? 0)) return false
  if (!statuses.includes(status) || !service || service.deleted) return false
  return !orders || orders.includes(orderGroup(service.status)!)
}
