import { expect, test, vi } from 'vitest'
import { TokenStore } from '@api/session'
import { ConfigItemsService } from './configItems'

const fetch = vi.fn<typeof globalThis.fetch>()
vi.stubGlobal('fetch', fetch)
const answer = (body: unknown, status = 200) => fetch.mockResolvedValueOnce(Response.json(body, { status }))
const requests = () =>
  fetch.mock.calls.map(([address, request]) => [request!.method, String(address).split('?')[0], request!.body])

test('a setting is read just before it is written, so that what a colleague saved stays', async () => {
  TokenStore.setUser('token', 5)
  TokenStore.dataAccount = 2
  const add =
    (name: string) =>
    (names: string[] = []) => [...names, name]

  answer([])
  answer({ id: 7, data: ['mine'] })
  expect(await ConfigItemsService.setItem('LISTS', add('mine'))).toEqual(['mine'])
  answer([{ id: 7, configType: 'LISTS', data: ['mine', 'of a colleague'] }])
  answer({ id: 7, data: [] })
  await ConfigItemsService.setItem('LISTS', add('another'))

  const body = (...data: string[]) => JSON.stringify({ configType: 'LISTS', data })
  expect(requests()).toEqual([
    ['GET', '/api/Companies/2/configItems', undefined],
    ['POST', '/api/Companies/2/configItems', body('mine')],
    ['GET', '/api/Companies/2/configItems', undefined],
    ['PUT', '/api/Companies/2/configItems/7', body('mine', 'of a colleague', 'another')],
  ])

  answer({}, 500)
  await expect(ConfigItemsService.setItem('LISTS', add('lost'))).rejects.toMatchObject({ status: 500 })
  expect(fetch).toHaveBeenCalledTimes(5)
})
