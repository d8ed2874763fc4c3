import { effectScope } from 'vue'
import { expect, test, vi } from 'vitest'
import { ApiError } from '@api/http'
import { useReading } from './reading'
import { toast } from './toasts'

const close = vi.fn()
vi.mock('./toasts', () => ({ toast: vi.fn(() => close) }))

test('a failed read is told until another one begins, and never on the next screen', async () => {
  const refused = () => Promise.reject(new ApiError(500, {}))
  const read = vi.fn<() => Promise<unknown>>(refused)
  const screen = effectScope()
  const { reading, again } = screen.run(() => useReading(read))!
  await vi.waitFor(() => expect(reading.value).toBe(false))
  expect([vi.mocked(toast).mock.calls.length, close.mock.calls.length]).toEqual([1, 0])

  read.mockResolvedValueOnce([])
  await again()
  expect([vi.mocked(toast).mock.calls.length, close.mock.calls.length]).toEqual([1, 1])

  const late = again()
  screen.stop()
  await late
  expect(toast).toHaveBeenCalledOnce()
})
