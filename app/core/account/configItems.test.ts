import { beforeEach, expect, test, vi } from 'vitest'
import { TokenStore } from '@api/session'
import { ConfigItemsService } from './configItems'

interface Item {
  id: number
  configType: string
  data: unknown
}
/** What the server holds of one setting. */
let items: Item[]
let refused: string | undefined
const writes: string[] = []
vi.stubGlobal('fetch', async (address: string, { method, body }: { method: string; body?: string }) => {
  if (method === refused) return Response.json({}, { status: 500 })
  if (method === 'GET') return Response.json(items)
  writes.push(method)
  const id = Number(address.split('/').at(-1))
  const sent = body && (JSON.parse(body) as Item)
  if (method === 'DELETE') items = items.filter((item) => item.id !== id)
  if (!sent) return Response.json({ count: 1 })
  const item = items.find((one) => one.id === id) ?? items[items.push({ ...sent, id: items.length + 5 }) - 1]!
  return Response.json(Object.assign(item, sent))
})

const add =
  (name: string) =>
  (names: string[] = []) => [...names, name]
beforeEach(() => {
  TokenStore.setUser('token', 2)
  items = []
  refused = undefined
  writes.length = 0
})

test('a setting is read just before it is written, so that what others saved stays', async () => {
  await Promise.all(['mine', 'and mine'].map((name) => ConfigItemsService.setItem('LISTS', add(name))))
  expect(writes).toEqual(['POST', 'PUT'])
  items[0]!.data = ['of a colleague']
  expect(await ConfigItemsService.setItem('LISTS', add('another'))).toEqual(['of a colleague', 'another'])
})

test('two first writes from two devices end in one record', async () => {
  const both = (names?: string[]) => {
    // The colleague's arrives while mine is on its way.
    if (!items.length) items.push({ id: 4, configType: 'LISTS', data: ['of a colleague'] })
    return add('mine')(names)
  }
  expect(await ConfigItemsService.setItem('LISTS', both)).toEqual(['of a colleague', 'mine'])
  expect(items).toEqual([{ id: 4, configType: 'LISTS', data: ['of a colleague', 'mine'] }])
})

test('nothing is written over a setting that cannot be read', async () => {
  refused = 'GET'
  await expect(ConfigItemsService.setItem('LISTS', add('lost'))).rejects.toMatchObject({ status: 500 })
  expect(writes).toEqual([])
  refused = undefined
  expect(await ConfigItemsService.setItem('LISTS', add('found'))).toEqual(['found'])
})
