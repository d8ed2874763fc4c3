import type { Vehicle } from '@api/models/vehicles'
import { openDialog } from '@/core/screen/dialogs'
import { toast } from '@/core/screen/toasts'
import { t } from '@/core/text/language'
import { fullName } from '@/rules/names'

/**
 * Registers a vehicle beside the screen that needs one, perhaps with the plates or the VIN already typed there. Gives the
 * new one, or a stored one that turned out the same: that one may belong to another customer, who comes along as its
 * `customer`.
 */
export const openNewVehicle = (inputs: { customerId?: number; searched?: string } = {}) =>
  openDialog(() => import('./ModalCompleteVehicle.vue'), inputs)

/** One that was there already stays with its owner: on a screen that only lists vehicles nothing else would tell. */
export function tellOwner({ customer }: Vehicle) {
  if (customer) toast(t('App.Vehicles.OWNED_BY', { owner: fullName(customer) }), { kind: 'info', time: 6000 })
}
