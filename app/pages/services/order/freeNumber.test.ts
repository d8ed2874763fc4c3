import { expect, test, vi } from 'vitest'
import { TokenStore } from '@api/session'
import { currentUser } from '@/core/account/session'
import { demo } from '../../../../sandbox/testing'
import { freeNumber } from './freeNumber'

test('a free number is found at once, however far below the others somebody has begun anew', async () => {
  const { accounts, world, fetch } = await demo()
  const asked = vi.fn(fetch)
  vi.stubGlobal('fetch', asked)
  const { id: companyId, token } = accounts.owner!
  TokenStore.setUser(token, companyId)
  Object.assign(currentUser, { ordersPrefix: 'OT' })
  for (let number = 201; number <= 400; number++) world.insert('Service', { companyId, no_order: `OT-0${number}` })
  expect(await freeNumber(200n)).toBe('OT-401')
  expect(asked).toHaveBeenCalledTimes(2)
  expect(await freeNumber(398n)).toBe('OT-401')
})
