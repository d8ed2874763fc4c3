import { onScopeDispose } from 'vue'
import { Intuit } from '@api/models/platform'
import { useAction } from '@/core/screen/action'
import { tell } from '@/core/screen/questions'
import { leave } from '@/core/screen/unsaved'

const [width, height] = [800, 650]

/** Connects the account with the accounting service, whose page of consent opens in a window of its own. */
export function useConsent() {
  let polling = 0
  const stop = () => clearInterval(polling)
  onScopeDispose(stop)

  /** It comes back to an address of ours, the only one that can be read, with a code. */
  function hasConsent(consent: Window) {
    try {
      return consent.location.href.includes('code')
    } catch {
      return false
    }
  }
  function watch(consent: Window) {
    stop()
    polling = window.setInterval(() => {
      if (consent.closed) return stop()
      if (!hasConsent(consent)) return
      stop()
      consent.close()
      // The server has made the connection: the account is read anew.
      void leave(() => {
        location.reload()
        return new Promise(() => {})
      })
    }, 100)
  }

  const { run, busy } = useAction(async (consent: Window) => {
    try {
      consent.location.href = (await Intuit.authUri()).url
    } catch (error) {
      consent.close()
      throw error
    }
    watch(consent)
  })
  async function connect() {
    const [left, top] = [(screen.width - width) / 2, (screen.height - height) / 2]
    // With the click itself: browsers may block a window that opens later.
    const consent = open('', 'connectPopup', `location=yes,width=${width},height=${height},left=${left},top=${top}`)
    if (consent) await run(consent)
    else await tell({ text: 'App.Profile.WINDOW_BLOCKED', icon: 'warning' })
  }
  return { connect, busy }
}
