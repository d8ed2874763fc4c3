import { openDialog } from '@/core/screen/dialogs'

/** Lets a customer sign on the screen. Gives the name under which the picture is stored. */
export async function openSignature(): Promise<string | undefined> {
  return openDialog(() => import('./SignatureModal.vue'))
}
