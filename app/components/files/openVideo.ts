import { openDialog } from '@/core/screen/dialogs'
import { VIDEOS } from '@/core/platform/settings'
import { t } from '@/core/text/language'

/** Plays a video of the help over the page. It is called after the last part of its title's key. */
export async function openVideo(...titles: string[]): Promise<void> {
  const name = titles.at(-1)!.split('.').at(-1)!.toLowerCase()
  await openDialog(() => import('./VideoDialog.vue'), {
    title: titles.map((title) => t(title)).join(': '),
    address: VIDEOS + name,
  })
}
