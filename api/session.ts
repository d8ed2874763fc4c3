import { useStoredToken } from './http'

const PREFIX = 'tornavo$'
const persisted = ['accessTokenId', 'currentUserId', 'rememberMe'] as const

export const storageKey = (property: (typeof persisted)[number]) => PREFIX + property

function read(property: (typeof persisted)[number]): string | null {
  try {
    return localStorage.getItem(storageKey(property)) || sessionStorage.getItem(storageKey(property)) || null
  } catch {
    return null
  }
}

function write(storage: () => Storage, property: (typeof persisted)[number], value: unknown) {
  try {
    storage().setItem(storageKey(property), value === null || value === undefined ? '' : String(value))
  } catch (error) {
    console.error('Cannot access local/session storage:', error)
  }
}

/** The one holder of the login: it outlives a reload, and every request takes its token from here. */
export const TokenStore = {
  accessTokenId: read('accessTokenId'),
  currentUserId: Number(read('currentUserId')) || null,
  rememberMe: read('rememberMe') === 'true',
  /** The account whose records the screens show: a staff user's company, else the account itself. */
  dataAccount: null as number | null,

  save() {
    const storage = () => (TokenStore.rememberMe ? localStorage : sessionStorage)
    for (const property of persisted) write(storage, property, TokenStore[property])
  },
  setUser(accessTokenId: string, userId: number) {
    TokenStore.accessTokenId = accessTokenId
    TokenStore.currentUserId = userId
    TokenStore.dataAccount = null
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
}

useStoredToken(() => TokenStore.accessTokenId)
