import type { Cat_unidades } from '@api/models/catalogue'
import type { SatKeys } from '@api/models/services'
import { openDialog } from '@/core/screen/dialogs'

export interface SatChoice {
  claveSat: string
  claveUnidad: string
  nombreUnidad: string
}

/** Chooses what the tax authority asks of an invoiced line. The opener stores the answer. Reads the units if none are given. */
export async function openSatKey(
  record: SatKeys & { name?: string },
  units?: Cat_unidades[],
): Promise<SatChoice | undefined> {
  return openDialog(() => import('./ModalSelectClaveSat.vue'), { record, units })
}
