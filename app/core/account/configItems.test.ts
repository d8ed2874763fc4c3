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
  const sent = JSON.parse(body!) as Item
  const item = items.find((one) => one.id === id) ?? items[items.push({ ...sent, id: items.length + 5 }) - 1]!
  return Response.json(Object.assign(item, sent))
})

const add =
  (sentence: string) =>
  (text = '') =>
    text + sentence
beforeEach(() => {
  TokenStore.setUser('token', 2)
  items = []
  refused = undefined
  writes.length = 0
})

test('a setting is read just before it is written, so that what others saved stays', async () => {
  await Promise.all(['Mine. ', 'Also mine.'].map((text) => ConfigItemsService.setItem('ADHESION_CONTRACT', add(text))))
  expect(writes).toEqual(['POST', 'PUT'])
  items[0]!.data = 'A colleague’s. '
  expect(await ConfigItemsService.setItem('ADHESION_CONTRACT', add('Another.'))).toBe('A colleague’s. Another.')
})

test('two first writes from two devices end in the record that all read', async () => {
  const both = (text?: string) => {
    // The colleague's arrives while mine is on its way.
    if (!items.length) items.push({ id: 4, configType: 'ADHESION_CONTRACT', data: 'A colleague’s. ' })
    return add('Mine.')(text)
  }
  expect(await ConfigItemsService.setItem('ADHESION_CONTRACT', both)).toBe('A colleague’s. Mine.')
  expect(items[0]).toEqual({ id: 4, configType: 'ADHESION_CONTRACT', data: 'A colleague’s. Mine.' })
})

test('nothing is written over a setting that cannot be read', async () => {
  refused = 'GET'
  await expect(ConfigItemsService.setItem('ADHESION_CONTRACT', add('Lost.'))).rejects.toMatchObject({ status: 500 })
  expect(writes).toEqual([])
  refused = undefined
  expect(await ConfigItemsService.setItem('ADHESION_CONTRACT', add('Found.'))).toBe('Found.')
})
