import { effectScope } from 'vue'
import { expect, test, vi } from 'vitest'
import { ApiError } from '@api/http'
import { useLoad } from './load'
import { inPortions } from './portions'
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
  expect(toast).toHaveBeenCalledOnce()
})

test('a long list shows its newest records before the rest has arrived', async () => {
  const all = Array.from({ length: 700 }, (_, place) => ({ id: 700 - place }))
  const shown: number[] = []
  const rows = await inPortions(
    async ({ before = Infinity, limit }) => all.filter(({ id }) => id < before).slice(0, limit),
    (part) => shown.push(part.length),
  )
  expect([rows, shown]).toEqual([all, [50, 550]])
})
