import type { Part } from '@api/models/inventory'
import type { Service_parts } from '@api/models/services'
import { tellNotBuiltYet } from '@/core/screen/notBuiltYet'

/** Takes a part into the inventory, from what is known of it, and gives the part. */
export async function openNewPart(
  _: Partial<Omit<Part, 'provider'>>,
  __: { noStock?: boolean } = {},
): Promise<Part | undefined> {
  await tellNotBuiltYet()
  return undefined
}

/** Orders parts that open orders need from a provider. The lines show at once what became of them. */
export async function openPurchase(_: Service_parts[]): Promise<void> {
  await tellNotBuiltYet()
}
