import { reactive, ref } from 'vue'
import { ApiError, withToken } from '@api/http'
import { Company } from '@api/models/accounts'
import { storageKey, TokenStore } from '@api/session'
import { useCurrencySymbol } from '@/rules/money'
import { firstScreen, prepare, type CurrentUser } from './account'
import { closeChannel, openChannel } from './channel'
import { chosenLanguage, setLanguage } from '@/core/text/language'
import { go } from '@/core/screen/navigation'
import { router } from '@/core/screen/router'
import { LocalStorageService, store, stored } from '@/core/platform/storage'
import { toast } from '@/core/screen/toasts'

export type { CurrentUser }

/** The logged-in account. Until it was read, at most what the device remembers of it. */
export const currentUser = reactive({}) as CurrentUser

/** Whether the account was read since the page started or the login changed. */
let loaded = false
export const isLoaded = () => loaded

/** Counts the accounts taken up and dropped. What was begun for an earlier one must not go on. */
let session = 0

/** The account holds records made for trying out, which its header offers to delete. */
export const hasDemoData = ref(false)

useCurrencySymbol(() => (loaded ? currentUser.country_prefix?.currency_symbol : undefined))

const STORED = 'currentUser'
const secrets = ['api_key', 'secret_key', 'intuitToken']

export const currentUserService = {
  getCurrentUser: () => currentUser,

  /** Takes the account as a save has answered it. What such an answer leaves out stays. */
  setCurrentUser(answer: Partial<Company>) {
    Object.assign(currentUser, prepare({ ...currentUser, ...answer } as Company))
    currentUserService.saveData()
  },

  saveData() {
    const text = JSON.stringify(currentUser, (field, value: unknown) => (secrets.includes(field) ? undefined : value))
    store((storage) => storage.setItem(STORED, text))
  },

  /** Forgets the copy on the device. */
  logout: () => store((storage) => storage.removeItem(STORED)),
}

Object.assign(currentUser, JSON.parse(stored(STORED) ?? '{}'))

function dropAccount() {
  session++
  loaded = false
  hasDemoData.value = false
  closeChannel()
  for (const field of Object.keys(currentUser)) Reflect.deleteProperty(currentUser, field)
}

const masterCompany = { relation: 'masterCompany', scope: { fields: { id: true, businessTypes: true } } } as const

async function load(): Promise<void> {
  const account = await Company.getCurrent({
    filter: {
      include: [
        'tnvrole',
        masterCompany,
        'statusList',
        { relation: 'company', scope: { include: ['statusList', masterCompany] } },
      ],
    },
  })
  dropAccount()
  currentUserService.setCurrentUser(account)
  TokenStore.dataAccount = currentUser.companyId
  loaded = true
  if (!mainAccount()) forgetMain()
  const language = chosenLanguage() ?? currentUser.country_prefix?.translate_prefix
  if (language) await setLanguage(language)
}

/**
 * Works with the account of the stored login from now on. Gives the screen that this account must see in place of the
 * one asked for, if any.
 */
export async function enter(fromLogin = false): Promise<string | undefined> {
  try {
    await load()
  } catch (error) {
    // Whoever logs in next on this device must not find the way to the main account of this login.
    forgetMain()
    const told = error instanceof ApiError && [401, 403].includes(error.status)
    if (!told) toast('Common.DEFAULT_ERROR_MSG', { title: 'Common.ERROR', kind: 'error' })
    return 'pages.login'
  }
  if (!currentUser.active) return turnAway()
  void openChannel()
  const first = firstScreen(currentUser, fromLogin)
  const mine = session
  void import('./arrival').then(({ arrive }) => mine === session && arrive(first, fromLogin))
  return first
}

async function turnAway(): Promise<string> {
  const main = mainAccount()
  if (main) restoreMain()
  else void Company.logout()
  dropAccount()
  const { tell } = await import('@/core/screen/questions')
  await tell({
    title: 'Usuario inactivo',
    text: 'Este usuario se ha desactivado, ponte en contacto con el administrador de la cuenta.',
    icon: 'warning',
  })
  return main ? restart() : 'pages.login'
}

export const loginService = {
  /** Opens `state` for the login that was just made, or the screen that comes first. */
  async getCurrent(state = 'dashboard', params: Record<string, string> | null = null, origin?: 'login') {
    const first = await enter(origin === 'login')
    await go(first ?? state, first ? {} : (params ?? {}))
  },

  /** Opens the account of a link. Until the server has confirmed its token, the login of this device stays. */
  async openLink(id: number, token: string) {
    const account = await withToken(token, () => Company.current())
    if (account.id !== id) throw new Error('The token belongs to another account than the link')
    forgetMain()
    dropAccount()
    logIn(token, id)
    await router.replace({ name: 'dashboard' })
  },
}

function logIn(token: string, id: number) {
  TokenStore.setUser(token, id)
  TokenStore.rememberMe = true
  TokenStore.save()
}

/** Logs out. On this device that always succeeds, whatever the server answers. */
export async function endSession(): Promise<void> {
  void Company.logout()
  store((storage) => storage.clear())
  await go('pages.login')
  dropAccount()
}

/** While somebody works inside a branch: the login of its main account, under the names it has on the device. */
const MAIN = 'main'
const loginKeys = [storageKey('accessTokenId'), storageKey('currentUserId'), STORED]
const savedMain = () => JSON.parse(stored(MAIN) ?? '{}') as Record<string, string>
const forgetMain = () => store((storage) => storage.removeItem(MAIN))

function restoreMain() {
  store((storage) => Object.entries(savedMain()).forEach(([key, value]) => storage.setItem(key, value)))
  forgetMain()
}

/** Starts the application anew on the dashboard, with the login now on the device. Nothing follows. */
function restart(): Promise<never> {
  history.replaceState(null, '', router.resolve({ name: 'dashboard' }).href)
  location.reload()
  return new Promise(() => {})
}

/** The main account that a branch can go back to. */
export function mainAccount(): CurrentUser | undefined {
  const main = JSON.parse(savedMain()[STORED] ?? '{}') as CurrentUser
  const inBranch = currentUser.role === 0 && currentUser.id !== main.companyId
  return inBranch && currentUser.masterCompanyId === main.companyId ? main : undefined
}

/** Works on as a branch of the main account. */
export async function enterBranch(id: number): Promise<never> {
  const main = JSON.stringify(Object.fromEntries(loginKeys.map((key) => [key, stored(key)])))
  const { accessToken } = await Company.loginAs({ id })
  store((storage) => storage.setItem(MAIN, main))
  logIn(accessToken.id, accessToken.userId)
  LocalStorageService.setItem('branchEntered', true)
  return restart()
}

export function backToMain(): Promise<never> {
  restoreMain()
  return restart()
}
