import type { Router } from 'vue-router'
import { onRefused } from '@api/http'
import { Company } from '@api/models/accounts'
import { TokenStore } from '@api/session'
import { hasAccess } from './permissions'
import { answerRefusal } from './refusals'
import { dropAccount, enter, isLoaded, tryAgain } from './session'
import { isFollowing } from '@/core/screen/navigation'
import { aboveOf, states, type State } from '@/core/screen/states'
import { toast } from '@/core/screen/toasts'

export const mayOpen = ({ permission }: State) => !permission || hasAccess(permission)

/**
 * The screen to open in place of `state`, if the account may not see it or must see another one first. What has just been
 * saved may not be for them to see, but that is no refusal.
 */
export async function insteadOf(state: State | undefined, isSaved = false): Promise<string | undefined> {
  if (!state?.authenticate) return
  if (!isLoaded()) {
    if (!Company.isAuthenticated()) return 'pages.login'
    // Its code travels meanwhile. Should that fail, the router tells it.
    state.page?.().catch(() => undefined)
    const first = await enter()
    if (first && first !== state.name) return first
  }
  if (mayOpen(state)) return
  // What the menu leads to is another screen for them, not a refusal.
  const instead = isSaved ? aboveOf(state) : state.otherwise
  const other = states.find(({ name }) => name === instead)
  if (other && mayOpen(other)) return other.name
  if (!isSaved) toast('ALERTS.USER_NOT_AUTHORIZED', { title: 'ALERTS.NOT_ACCESS', kind: 'warning' })
  return 'dashboard'
}

/** Whether this document shows pages for visitors. They never share one with those of a login, nor its token. */
let forVisitors: boolean | undefined

/** Loads the document anew for a page of the other kind; nothing follows then. */
function keepApart({ visitors = false }: Pick<State, 'visitors'>, address: string): Promise<never> | undefined {
  if (forVisitors === undefined && visitors) {
    TokenStore.ignore()
    dropAccount()
  }
  forVisitors ??= visitors
  if (forVisitors === visitors) return
  // The browser's own buttons have changed it already.
  if (location.hash !== address) history.pushState(null, '', address)
  location.reload()
  return new Promise(() => {})
}

/** Watches over every screen and every call to the server. */
export function guard(router: Router) {
  router.beforeEach(async (to) => {
    // Whoever goes elsewhere leaves it.
    tryAgain.value = undefined
    await keepApart(to.meta.state ?? {}, `#${to.fullPath}`)
    const name = await insteadOf(to.meta.state, isFollowing(to.fullPath))
    return name ? { name } : true
  })
  onRefused(answerRefusal)
}
