import { FEATURES, POPOVERS } from '@/tables/help'
import type { CurrentUser } from './account'
import { openDialog } from '@/core/screen/dialogs'
import { APP_NAME, BUILDS } from '@/core/platform/settings'

const DAY = 24 * 60 * 60 * 1000

/** The note to show after a login: a welcome on the first day, later the first piece of news not yet seen. */
export function noteFor({ created, modals }: Pick<CurrentUser, 'created' | 'modals'>): string | undefined {
  if (Date.now() - new Date(created).getTime() < DAY) return modals.welcome ? undefined : 'welcome'
  return FEATURES.find(
    ({ hash, companies }) => !(hash in modals) && companies.some((build) => BUILDS[build] === APP_NAME),
  )?.hash
}

/** Opens a note of the help or, as a feature, of the news. */
export async function openHelperModal(hash: string, isFeature = false): Promise<void> {
  const note = isFeature ? FEATURES.find((feature) => feature.hash === hash) : POPOVERS[hash as keyof typeof POPOVERS]
  if (note) await openDialog(() => import('./HelpNote.vue'), { hash, note })
}
