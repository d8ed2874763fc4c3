import { watch } from 'vue'
import { PubSub } from './channel'
import { openDialog } from '@/core/screen/dialogs'
import { go } from '@/core/screen/navigation'
import type { QualityCall } from './QualityCalls.vue'
import { currentUser } from './session'
import { APP_VERSION } from '@/core/platform/settings'
import { toast } from '@/core/screen/toasts'

function offerReload({ version }: { version?: string }) {
  if (!version || version === APP_VERSION) return
  toast('Han habido cambios, para tener la última versión, recarga el navegador', {
    kind: 'error',
    button: 'Recargar',
    onTap: () => location.reload(),
  })
}

function tellAnswer({ authorized, serviceId }: { authorized?: boolean; serviceId: number }) {
  const [text, kind] = authorized
    ? (['Una cotización fue autorizada', 'success'] as const)
    : (['Una cotización fue rechazada', 'error'] as const)
  const onTap = () => void go('services.show', { id: serviceId })
  const close = toast(text, { kind, time: 920_000, closable: true, onTap })
  // It outlives the screen, but not the login that it is meant for.
  watch(() => currentUser.id, close, { once: true })
}

export const subscriptionsService = {
  /** What every screen of this account hears. It ends with the login. */
  init(companyId: number) {
    const method = 'POST'
    PubSub.subscribe<QualityCall[]>({ collectionName: 'Reminders', companyId, method }, (calls) => {
      if (calls.length) void openDialog(() => import('./QualityCalls.vue'), { calls })
    })
    PubSub.subscribe({ collectionName: 'GetNewFrontEndVersion', companyId, method }, offerReload)
    PubSub.subscribe({ collectionName: 'GetNewFrontEndVersion', method }, offerReload)
    PubSub.subscribe({ collectionName: 'Service', companyId, method }, tellAnswer)
  },
}
