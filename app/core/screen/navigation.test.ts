import { expect, test } from 'vitest'
import { extras, go, param, setQuery, visit } from './navigation'
import { router } from './router'

// These states are bare frames, so that no screen has to load.
test('a screen is built anew by every navigation, but not by its own change of the address', async () => {
  await go('clients', {}, { tab: 1, empty: '' }, { fromNew: true })
  expect([router.currentRoute.value.fullPath, visit.value, extras.fromNew]).toEqual(['/app/clients?tab=1', 1, true])

  await setQuery({ search: 'ana' })
  expect([router.currentRoute.value.fullPath, visit.value]).toEqual(['/app/clients?tab=1&search=ana', 1])
  expect([param('search'), extras.fromNew]).toEqual(['ana', true])

  await go('clients', {}, { tab: 1, search: 'ana' }, { fromNew: true })
  expect(visit.value).toBe(1)
  await go('clients', {}, { tab: 2 })
  expect([visit.value, extras]).toEqual([2, {}])
})

test('changes of the address made at once add up', async () => {
  await go('clients')
  await Promise.all([setQuery({ search: 'ana' }), setQuery({ page: 2 }), setQuery({ search: null })])
  expect(router.currentRoute.value.fullPath).toBe('/app/clients?page=2')
})

test('a screen that is being left cannot call itself back', async () => {
  const leaving = go('messages')
  await setQuery({ search: 'late' })
  await leaving
  expect(router.currentRoute.value.fullPath).toBe('/app/messages')
})

test('fixed addresses come before those with an id', () => {
  const named = (path: string) => router.resolve(path).name
  expect(['new', 'new/15', '15'].map((end) => named(`/app/credit-memos/${end}`))).toEqual([
    'credit-memos.new',
    'credit-memos.serviceNew',
    'credit-memos.details',
  ])
  expect(named('/app/zones/app/zones/list')).toBe('zones.list')
})
