import type { Part } from '@api/models/inventory'
import { tellNotBuiltYet } from '@/core/screen/notBuiltYet'

/** Takes a part into the inventory, from what is known of it, and gives the part. */
export async function openNewPart(_: Partial<Part>, __: { noStock?: boolean } = {}): Promise<Part | undefined> {
  await tellNotBuiltYet()
  return undefined
}
