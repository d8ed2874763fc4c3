import { effectScope } from 'vue'
import { expect, test, vi } from 'vitest'
import { ApiError } from '@api/http'
import { useLoad } from './load'
import { inPortions, type Portion } from './portions'
import { toast } from './toasts'

const close = vi.fn()
vi.mock('./toasts', () => ({ toast: vi.fn(() => close) }))

test('a failed read takes nothing away, is told until another one begins, and never on the next screen', async () => {
  const read = vi.fn(() => Promise.resolve(['first'])).mockRejectedValueOnce(new ApiError(500, {}))
  const screen = effectScope()
  const load = screen.run(() => useLoad(read))!
  await vi.waitFor(() => expect(load.loading).toBe(false))
  expect([load.data, load.failed, vi.mocked(toast).mock.calls.length]).toEqual([undefined, true, 0])
  await load.reload()
  expect([load.data, load.failed]).toEqual([['first'], false])

  read.mockRejectedValueOnce(new ApiError(500, {}))
  await load.reload()
  expect([load.data, vi.mocked(toast).mock.calls.length]).toEqual([['first'], 1])
  read.mockRejectedValueOnce(new ApiError(500, {}))
  const late = load.reload()
  expect(close).toHaveBeenCalledOnce()
  screen.stop()
  await late
  expect([load.failed, vi.mocked(toast).mock.calls.length]).toEqual([true, 1])
})

interface Row {
  id: number
  done?: boolean
}
const all: Row[] = Array.from({ length: 1200 }, (_, place) => ({ id: 1200 - place }))

test('a long list shows its newest records first, keeps what is changed meanwhile, and ends with its screen', async () => {
  let goOn = () => {}
  const rest = new Promise<void>((resolve) => (goOn = resolve))
  const read = vi.fn(async ({ before, limit }: Portion) => {
    if (before) await rest
    return all.filter(({ id }) => id < (before ?? Infinity)).slice(0, limit)
  })
  const screen = effectScope()
  const load = screen.run(() => useLoad<Row[]>((show) => inPortions(read, show)))!
  await vi.waitFor(() => expect(load.data).toHaveLength(50))
  expect(load.whole).toBe(false)
  load.data = load.data!.map((row) => (row.id === 1200 ? { ...row, done: true } : row))
  goOn()
  await vi.waitFor(() => expect(load.whole).toBe(true))
  expect(load.data).toEqual([{ id: 1200, done: true }, ...all.slice(1)])

  read.mockClear()
  void load.reload()
  screen.stop()
  await new Promise((resolve) => setTimeout(resolve))
  expect(read).toHaveBeenCalledOnce()
})

test('a long list that breaks off is not taken for whole', async () => {
  const read = vi.fn(async ({ before }: Portion) => {
    if (before) throw new ApiError(500, {})
    return all.slice(0, 50)
  })
  const load = effectScope().run(() => useLoad<Row[]>((show) => inPortions(read, show)))!
  await vi.waitFor(() => expect(load.failed).toBe(true))
  expect([load.data?.length, load.loading, load.whole]).toEqual([50, false, false])
})
