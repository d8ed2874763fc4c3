import type { Package } from '@api/models/catalogue'
import { openDialog } from '@/core/screen/dialogs'

/** Lets the person tick repairs of the catalogue. Gives them in its order, or nothing when the dialog was left. */
export async function choosePackages(packages: Package[]): Promise<Package[] | undefined> {
  return openDialog(() => import('./ModalChoosePackages.vue'), { packages })
}
