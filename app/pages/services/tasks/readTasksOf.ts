import { Company } from '@api/models/accounts'
import type { Portion } from '@/core/screen/portions'
import { orderOfTask } from './useTasks'

/** The tasks of one employee, with what a technician needs to know of the order. */
export const readTasksOf = async (employeeId: number | null | undefined, { before, ...portion }: Portion) =>
  employeeId
    ? Company.serviceTasks({
        filter: {
          where: { employeeId, ...(before && { id: { lt: before } }) },
          include: ['servicePart', orderOfTask],
          ...portion,
        },
      })
    : []
