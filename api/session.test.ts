import { beforeEach, expect, test, vi } from 'vitest'
import { onRefused } from './http'
import { Company } from './models/accounts'
import { storageKey, TokenStore } from './session'

const fetch = vi.fn<typeof globalThis.fetch>()
vi.stubGlobal('fetch', fetch)

beforeEach(() => {
  fetch.mockReset()
  TokenStore.clearUser()
  localStorage.clear()
  sessionStorage.clear()
})

const answerLogin = () => fetch.mockResolvedValueOnce(Response.json({ id: 'token', userId: 8, user: {} }))
const refuse = (status: number) => fetch.mockResolvedValueOnce(Response.json({}, { status }))

test('a login is remembered unless told otherwise', async () => {
  answerLogin()
  await Company.login({ username: 'taller', password: 'secret' })
  expect(fetch.mock.lastCall![0]).toBe('/api/Companies/login?include=user')
  expect(Company.getCurrentId()).toBe(8)
  expect(localStorage.getItem(storageKey('accessTokenId'))).toBe('token')

  localStorage.clear()
  answerLogin()
  await Company.login({ username: 'taller', password: 'secret' }, false)
  expect(localStorage).toHaveLength(0)
  expect(sessionStorage.getItem(storageKey('accessTokenId'))).toBe('token')
})

test('a restart finds the login: local storage first, empty texts count as nothing', async () => {
  localStorage.setItem(storageKey('accessTokenId'), '')
  sessionStorage.setItem(storageKey('accessTokenId'), 'session')
  localStorage.setItem(storageKey('currentUserId'), '8')
  sessionStorage.setItem(storageKey('currentUserId'), '9')
  vi.resetModules()
  const restarted = await import('./session')
  expect(restarted.TokenStore).toMatchObject({ accessTokenId: 'session', currentUserId: 8, rememberMe: false })
})

const loggedOut = () =>
  !Company.isAuthenticated() && !TokenStore.accessTokenId && !localStorage.getItem(storageKey('accessTokenId'))

test('a logout ends the login with its own token, whatever the server answers', async () => {
  answerLogin()
  await Company.login({ username: 'taller', password: 'secret' })
  refuse(500)
  await Company.logout()
  expect(fetch.mock.lastCall![1]?.headers).toMatchObject({ authorization: 'token' })
  expect(loggedOut()).toBe(true)
})

const token = () => (fetch.mock.lastCall![1]!.headers as Record<string, string>).authorization

test('every request takes the token that the device holds now, and a page for everybody takes none', async () => {
  answerLogin()
  await Company.login({ username: 'taller', password: 'secret' })
  localStorage.setItem(storageKey('accessTokenId'), 'of another tab')
  fetch.mockImplementation(async () => Response.json([]))
  await Company.zones()
  expect(token()).toBe('of another tab')

  TokenStore.ignore()
  await Company.zones({ id: 8 })
  expect([token(), Company.isAuthenticated()]).toEqual([undefined, false])
  expect(localStorage.getItem(storageKey('accessTokenId'))).toBe('of another tab')
})

test('only the refusal of an account ends its login, and never a newer one', async () => {
  answerLogin()
  await Company.login({ username: 'taller', password: 'secret' })
  refuse(502)
  await expect(Company.getCurrent()).rejects.toMatchObject({ status: 502 })
  expect(loggedOut()).toBe(false)

  fetch.mockImplementationOnce(async () => {
    localStorage.setItem(storageKey('accessTokenId'), 'newer')
    return Response.json({}, { status: 401 })
  })
  await expect(Company.getCurrent()).rejects.toMatchObject({ status: 401 })
  expect(loggedOut()).toBe(false)

  refuse(404)
  await expect(Company.getCurrent({ filter: { include: 'tnvrole' } })).rejects.toMatchObject({ status: 404 })
  expect(fetch.mock.lastCall![0]).toContain('/api/Companies/8?filter=')
  expect(loggedOut()).toBe(true)
})

test('without a login the current account is refused unasked', async () => {
  const refused = vi.fn()
  onRefused(refused)
  await expect(Company.getCurrent()).rejects.toMatchObject({ status: 401 })
  expect(refused).toHaveBeenCalledOnce()
  expect(fetch).not.toHaveBeenCalled()
})
