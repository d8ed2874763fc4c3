import { Company } from '@api/models/accounts'
import { useAction } from '@/core/screen/action'
import { go } from '@/core/screen/navigation'
import { choose } from '@/core/screen/questions'
import { currentUser } from '@/core/account/session'

/** The getting-started page is left for good. */
export function useDismissal() {
  const { run: save, busy } = useAction(async () => {
    const config = { ...currentUser.config, dismissedWelcome: true }
    const answer = await Company.updateAttributes({ id: Company.getCurrentId() }, { config })
    currentUser.config = answer.config
  })

  async function dismiss() {
    const answer = await choose({
      title: 'ALERTS.ALL_CLEAR_Q',
      text: 'ALERTS.WONT_SHOW_WELCOME',
      icon: 'warning',
      danger: true,
      buttons: { cancel: 'Common.CANCEL', clear: 'ALERTS.ALL_CLEAR' },
    })
    if (answer !== 'clear' || !(await save())) return
    await choose({ title: 'ALERTS.EXCELLENT', text: 'ALERTS.HELP_SECTION', icon: 'success', buttons: { ok: 'Ok' } })
    await go('dashboard')
  }
  return { dismiss, busy }
}
