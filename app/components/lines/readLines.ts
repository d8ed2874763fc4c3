import { Company } from '@api/models/accounts'
import type { Service, Service_parts } from '@api/models/services'

/** Part lines of orders as they stand now, without those that have left their order. */
export async function readLines(
  lines: (Pick<Service_parts, 'id'> & { order: Pick<Service, 'id'> })[],
): Promise<Service_parts[]> {
  const orderIds = new Set(lines.map(({ order }) => order.id))
  const orders = await Company.services({
    filter: {
      where: { or: [...orderIds].map((id) => ({ id })) },
      fields: { id: true },
      include: 'serviceParts',
    },
  })
  const ids = new Set(lines.map(({ id }) => id))
  return orders.flatMap(({ serviceParts = [] }) => serviceParts).filter(({ id }) => ids.has(id))
}
