import { beforeEach, expect, test, vi } from 'vitest'
import { hasAccess, inCountry, isMainOwner, isMainStaff } from './permissions'
import { currentUser } from './session'

vi.mock('./session', () => ({ currentUser: {} }))
const logIn = (account: object) => Object.assign(currentUser, account)
beforeEach(() => Object.keys(currentUser).forEach((key) => Reflect.deleteProperty(currentUser, key)))

test('owners hold every key, staff those of their role, and nobody an empty one', () => {
  expect(hasAccess('sales')).toBe(false)
  logIn({ role: 0 })
  expect([hasAccess('sales'), hasAccess('no_such_key'), hasAccess('')]).toEqual([true, true, false])
  logIn({ role: 1 })
  expect(hasAccess('sales')).toBe(false)
  logIn({ tnvrole: { permissions: { sales: true, users: false } } })
  const asked = ['sales', 'users|sales', 'users | sales', 'users', 'toString', '']
  expect(asked.filter(hasAccess)).toEqual(['sales', 'users|sales'])
})

test('countries bind owners too', () => {
  logIn({ role: 0, country: 'México' })
  expect(['MX', 'US,MX', 'US', ''].filter(inCountry)).toEqual(['MX', 'US,MX'])
  logIn({ country: 'Mexico' })
  expect(inCountry('MX')).toBe(false)
})

test.each([
  ['owner of the main account', { role: 0, id: 1, companyId: 1, masterCompanyId: 1 }, [true, false]],
  ['its staff', { role: 1, id: 5, companyId: 1, masterCompanyId: 1 }, [false, true]],
  ['owner of a branch', { role: 0, id: 2, companyId: 2, masterCompanyId: 1 }, [false, false]],
  ['staff of a branch', { role: 1, id: 6, companyId: 2, masterCompanyId: 1 }, [false, false]],
])('%s', (_, account, expected) => {
  logIn(account)
  expect([isMainOwner(), isMainStaff()]).toEqual(expected)
})
