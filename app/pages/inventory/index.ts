import type { Part } from '@api/models/inventory'
import type { Service, Service_parts } from '@api/models/services'
import { later } from '@/components/page/later'
import { openDialog } from '@/core/screen/dialogs'
import type { KnownPart } from './parts/partForm'

/** Takes a part into the inventory, from what is known of it, and gives the part. */
export const openNewPart = (known: KnownPart, { noStock }: { noStock?: boolean } = {}): Promise<Part | undefined> =>
  openDialog(() => import('./parts/PartsNewModal.vue'), { known, noStock })

/** Registers a part that is about to be bought and gives it. */
export const openBoughtPart = (name?: string): Promise<Part | undefined> =>
  openDialog(() => import('./parts/ModalPart.vue'), { name })

/** A part that an order needs. */
export type RequestedPart = Service_parts & { order: Service }

/**
 * Buys parts that open orders need from a provider, and gives whether it was done. The lines show at once what became of
 * them.
 */
export const openPurchase = async (lines: RequestedPart[]): Promise<boolean> =>
  !!(await openDialog(() => import('./newPurchase/InvoicesNewModal.vue'), { lines }))

/** The parts that the branches of a main account pick from, as a list without a heading. */
export const DefaultPartsList = later(() => import('./mainCatalogue/DefaultPartsList.vue'))
