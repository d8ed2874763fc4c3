import { Company } from '@api/models/accounts'

/** All tasks of one employee, the newest first, with what a technician needs to know of the order. */
export const readTasksOf = (employeeId: number) =>
  Company.serviceTasks({
    filter: {
      where: { employeeId },
      order: 'id DESC',
      include: ['servicePart', { relation: 'service', scope: { include: ['vehicle', 'customer'] } }],
    },
  })
