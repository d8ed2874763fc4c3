import { openDialog } from '@/core/screen/dialogs'

/** Shows pictures over the whole screen, beginning with one of them. */
export async function openLightbox(pictures: { url: string }[], start = 0): Promise<void> {
  await openDialog(() => import('./Lightbox.vue'), { pictures, start })
}
