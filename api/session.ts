import { useStoredToken } from './http'

const PREFIX = 'tornavo$'
/** In this order: another tab must never see a new token under the user before. */
const persisted = ['currentUserId', 'accessTokenId', 'rememberMe'] as const

export const storageKey = (property: (typeof persisted)[number]) => PREFIX + property

function read(property: (typeof persisted)[number]): string | null {
  try {
    return localStorage.getItem(storageKey(property)) || sessionStorage.getItem(storageKey(property)) || null
  } catch {
    return null
  }
}

function write(storage: () => Storage, property: (typeof persisted)[number], value: unknown): boolean {
  try {
    storage().setItem(storageKey(property), value === null || value === undefined ? '' : String(value))
    return true
  } catch (error) {
    console.error('Cannot access local/session storage:', error)
    return false
  }
}

/** Whether the login of the device counts, which all tabs share; else only what this page holds itself. */
let shared = true

/** The one holder of the login: it outlives a reload, and every request takes its token from here. */
export const TokenStore = {
  accessTokenId: read('accessTokenId'),
  currentUserId: Number(read('currentUserId')) || null,
  rememberMe: read('rememberMe') === 'true',
  /** The account whose records the screens show: a staff user's company, else the account itself. */
  dataAccount: null as number | null,

  /** Takes over the login of the device: another tab may have changed it. */
  load() {
    if (!shared) return
    TokenStore.accessTokenId = read('accessTokenId')
    TokenStore.currentUserId = Number(read('currentUserId')) || null
    TokenStore.rememberMe = read('rememberMe') === 'true'
  },
  /** Who has logged in on the device since, in another tab, if that is another user. */
  successor(): number | undefined {
    const user = Number(read('currentUserId'))
    return shared && user && user !== TokenStore.currentUserId ? user : undefined
  },
  save() {
    const storage = () => (TokenStore.rememberMe ? localStorage : sessionStorage)
    shared = persisted.map((property) => write(storage, property, TokenStore[property])).every(Boolean)
  },
  setUser(accessTokenId: string, userId: number) {
    TokenStore.accessTokenId = accessTokenId
    TokenStore.currentUserId = userId
    TokenStore.dataAccount = null
    shared = false
  },
  clearUser() {
    TokenStore.accessTokenId = null
    TokenStore.currentUserId = null
    TokenStore.dataAccount = null
  },
  clearStorage() {
    for (const property of persisted) {
      write(() => sessionStorage, property, null)
      write(() => localStorage, property, null)
    }
  },
  /** Ends a login that the server has refused, but no newer one of another tab. The ids of this page stay until `load`. */
  drop(token: string | null) {
    if (!shared) TokenStore.clearUser()
    else if (read('accessTokenId') === token) TokenStore.clearStorage()
  },
  /**
   * Makes this a page for everybody: whatever it asks, uploads or opens from now on carries no token, whoever is logged
   * in on the device. That login stays for the other pages.
   */
  ignore() {
    shared = false
    TokenStore.clearUser()
  },
}

useStoredToken(() => {
  // After a new login of the same user in another tab, what this one shows can still be saved.
  if (shared) TokenStore.accessTokenId = TokenStore.successor() ? null : read('accessTokenId')
  return TokenStore.accessTokenId
})
