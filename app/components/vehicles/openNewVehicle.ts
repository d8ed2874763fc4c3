import type { Customer } from '@api/models/customers'
import type { Vehicle } from '@api/models/vehicles'
import { openDialog } from '@/core/screen/dialogs'
import { toast } from '@/core/screen/toasts'
import { t } from '@/core/text/language'
import { fullName } from '@/rules/names'

/**
 * Registers a vehicle beside the screen that needs one, perhaps with the plates or the VIN already typed there. Gives the
 * new one, or a stored one that turned out the same: that one may belong to another customer, who comes along as its
 * `customer`. One whose owner was deleted has gone to the customer chosen.
 */
export const openNewVehicle = (inputs: { customerId?: number; searched?: string } = {}) =>
  openDialog(() => import('./ModalCompleteVehicle.vue'), inputs)

/** One that was there already stays with its owner: on a screen that only lists vehicles nothing else would tell. */
export function tellOwner({ customer }: Vehicle) {
  if (customer) toast(t('App.Vehicles.OWNED_BY', { owner: fullName(customer) }), { kind: 'info', time: 6000 })
}

/** A vehicle may bring an owner who was deleted: what is made for them, their new record does not show. */
export function tellDeleted(owner?: Customer | null) {
  if (owner?.deleted) toast(t('App.Vehicles.OWNER_DELETED', { name: fullName(owner) }), { kind: 'warning', time: 6000 })
}
