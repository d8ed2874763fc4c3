import { beforeEach, expect, test, vi } from 'vitest'
import { upload } from '@api/files'
import { choose } from '@/core/screen/questions'
import { useUploads } from './useUploads'

vi.mock('@api/files')
vi.mock('@/core/screen/questions')
beforeEach(() => vi.resetAllMocks())

const file = (name: string, type = 'image/png', size = 1) => new File([new Uint8Array(size)], name, { type })
const tooHeavy = { text: 'Too heavy' }
const photos = (limit?: number) => useUploads({ types: ['png'], bytes: 100, limit, name: ({ name }) => name, tooHeavy })

test('takes files up to its limit and tells once why others are refused', async () => {
  const { queue, add } = photos(2)
  await add([
    file('a', 'image/png', 101),
    file('b', 'image/png', 100),
    file('c', 'image/gif'),
    file('d', 'image/png', 101),
  ])
  expect(queue.map(({ name }) => name)).toEqual(['b'])
  expect(vi.mocked(choose).mock.calls.map(([{ text }]) => text)).toEqual([
    'Too heavy\n\na\nd',
    'App.Files.WRONG_TYPE\n\nc',
  ])
  await add([file('e'), file('f')])
  expect(queue.map(({ name }) => name)).toEqual(['b', 'e'])
})

test('fails while a file is refused, and sends only that one again', async () => {
  const { queue, add, send } = photos()
  await add([file('a'), file('b'), file('c')])
  vi.mocked(upload).mockImplementation(async (_, name) => {
    if (name === 'b') throw new Error('refused')
  })
  await expect(send()).rejects.toThrow('refused')
  expect(queue.map(({ state }) => state)).toEqual(['stored', 'refused', 'stored'])

  vi.mocked(upload).mockReset()
  expect(await Promise.all([send(), send()])).toEqual(Array(2).fill(['a', 'b', 'c']))
  expect(vi.mocked(upload).mock.calls.map(([, name]) => name)).toEqual(['b'])
})
