import { Company } from '@api/models/accounts'
import type { ProductCount } from '@api/models/inventory'
import { param } from '@/core/screen/navigation'

/** The count of the address shown, with its lines and what their parts are called. */
export async function readCount(): Promise<ProductCount | undefined> {
  const part = { relation: 'part', scope: { fields: { id: true, name: true, sku: true } } } as const
  const [count] = await Company.productCounts({
    filter: {
      where: { id: Number(param('id')) },
      limit: 1,
      include: [{ relation: 'productCountItems', scope: { include: [part] } }],
    },
  })
  return count
}
