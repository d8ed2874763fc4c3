import { beforeEach, expect, test, vi } from 'vitest'
import { TokenStore } from '@api/session'
import { insteadOf } from './guards'
import { currentUser, enter, isLoaded } from './session'
import { toast } from '@/core/screen/toasts'

vi.mock('./refusals', () => ({}))
vi.mock('./session', () => ({ currentUser: {}, isLoaded: vi.fn(), enter: vi.fn() }))
vi.mock('@/core/screen/toasts', () => ({ toast: vi.fn() }))

beforeEach(() => vi.clearAllMocks())

const owner = { role: 0, tnvrole: undefined }
const clerk = { role: 1, tnvrole: { permissions: { sales: true, users: false } } }
const keeper = { role: 1, tnvrole: { permissions: { users_roles: true } } }
const withoutRole = { role: 1, tnvrole: undefined }

const users = { authenticate: true, permission: 'users', otherwise: 'users.roles.list' }

test.each([
  ['a public screen to anybody', {}, undefined, undefined],
  ['a screen with a key to an owner', { authenticate: true, permission: 'no_such_key' }, owner, undefined],
  ['a screen to staff with its key', { authenticate: true, permission: 'sales' }, clerk, undefined],
  ['a screen without a key to staff without a role', { authenticate: true }, withoutRole, undefined],
  ['the dashboard to staff with the key switched off', { authenticate: true, permission: 'users' }, clerk, 'dashboard'],
  ['the dashboard to staff without a role', { authenticate: true, permission: 'sales' }, withoutRole, 'dashboard'],
  ['without a word the roles to staff who may see them alone', users, keeper, 'users.roles.list'],
  ['the dashboard to staff who may see neither', users, clerk, 'dashboard'],
  ['the login to a visitor', { authenticate: true, permission: 'sales' }, undefined, 'pages.login'],
])('opens %s', async (_, state, account, instead) => {
  vi.mocked(isLoaded).mockReturnValue(Boolean(account))
  Object.assign(currentUser, account)
  expect(await insteadOf({ name: 'asked', path: '', ...state })).toBe(instead)
  expect(enter).not.toHaveBeenCalled()
  const refused = ['ALERTS.USER_NOT_AUTHORIZED', { title: 'ALERTS.NOT_ACCESS', kind: 'warning' }]
  expect(vi.mocked(toast).mock.calls).toEqual(instead === 'dashboard' ? [refused] : [])
})

test.each([
  ['its list', { customers_menu: true }, 'clients.list'],
  ['the dashboard', {}, 'dashboard'],
])('opens %s without a word where a saved record may not be seen', async (_, permissions, instead) => {
  vi.mocked(isLoaded).mockReturnValue(true)
  Object.assign(currentUser, { role: 1, tnvrole: { permissions } })
  const state = { name: 'clients.show', path: '', authenticate: true, permission: 'customers_list_view' }
  expect(await insteadOf(state, true)).toBe(instead)
  expect(toast).not.toHaveBeenCalled()
})

test('reads the account of a stored login first, and lets it open the screen it is sent to', async () => {
  vi.mocked(isLoaded).mockReturnValue(false)
  vi.mocked(enter).mockResolvedValue('pages.kyc')
  Object.assign(currentUser, owner)
  TokenStore.setUser('token', 8)
  const opened = ['services.list', 'pages.kyc'].map((name) => insteadOf({ name, path: '', authenticate: true }))
  expect(await Promise.all(opened)).toEqual(['pages.kyc', undefined])
  TokenStore.clearUser()
})
