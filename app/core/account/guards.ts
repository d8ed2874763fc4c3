import type { Router } from 'vue-router'
import { onRefused } from '@api/http'
import { Company } from '@api/models/accounts'
import { go } from '@/core/screen/navigation'
import { hasAccess } from './permissions'
import { enter, isLoaded } from './session'
import type { State } from '@/core/screen/states'
import { toast } from '@/core/screen/toasts'

/** The screen to open in place of `state`, if the account may not see it or must see another one first. */
export async function insteadOf(state: State | undefined): Promise<string | undefined> {
  if (!state?.authenticate) return
  if (!isLoaded()) {
    if (!Company.isAuthenticated()) return 'pages.login'
    const first = await enter()
    if (first && first !== state.name) return first
  }
  if (!state.permission || hasAccess(state.permission)) return
  if (state.otherwise) return state.otherwise
  toast('ALERTS.USER_NOT_AUTHORIZED', { title: 'ALERTS.NOT_ACCESS', kind: 'warning' })
  return 'dashboard'
}

const titles: Record<number, string> = { 401: 'ALERTS.NOT_ACCESS', 403: 'Common.ERROR' }

/** Watches over every screen and every call to the server. */
export function guard(router: Router) {
  router.beforeEach(async (to) => {
    const name = await insteadOf(to.meta.state)
    return name ? { name } : true
  })
  onRefused(({ status }) => {
    const title = titles[status]
    if (!title) return
    toast('ALERTS.USER_NOT_AUTHORIZED', { title, kind: 'error' })
    // The login page itself opens the dashboard for a stored login that is still good.
    const name = isLoaded() ? 'dashboard' : 'pages.login'
    // A refused login keeps what was typed, also where the address names a language.
    if (router.currentRoute.value.name !== name) void go(name)
  })
}
