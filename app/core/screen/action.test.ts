import { beforeEach, expect, test, vi } from 'vitest'
import { ApiError } from '@api/http'
import { useAction } from './action'
import { useLatest } from './latest'
import { useSteps } from './steps'
import { toast } from './toasts'

vi.mock('./toasts', () => ({ toast: vi.fn() }))
beforeEach(() => vi.clearAllMocks())

test('a save runs once at a time, is undone when it fails, and can be repeated', async () => {
  const undo = vi.fn()
  const work = vi.fn<(row: string) => Promise<void>>().mockRejectedValueOnce(new ApiError(500, {}))
  const { run, busy } = useAction(work, { done: 'saved', undo })
  expect(await Promise.all([run('row'), run('row')])).toEqual([false, false])
  expect(work).toHaveBeenCalledOnce()
  expect(undo).toHaveBeenCalledExactlyOnceWith('row')
  expect(toast).toHaveBeenCalledExactlyOnceWith('Common.DEFAULT_ERROR_MSG', { title: 'Common.ERROR', kind: 'error' })
  expect([busy.value, await run('row')]).toEqual([false, true])
  expect(toast).toHaveBeenLastCalledWith('saved', { title: 'Common.READY' })
})

test('a refusal is told once, by the guards', async () => {
  await useAction(() => Promise.reject(new ApiError(401, {}))).run()
  expect(toast).not.toHaveBeenCalled()
})

test('a save tried again sends only the steps that are missing', async () => {
  const header = vi.fn(async () => 7)
  const lines = vi.fn(async (order: number) => order).mockRejectedValueOnce(new Error('lost'))
  const { once } = useSteps()
  const save = async () => once('lines', async () => lines(await once('header', header)))
  await expect(save()).rejects.toThrow('lost')
  expect(await save()).toBe(7)
  expect([header.mock.calls.length, lines.mock.calls.length]).toEqual([1, 2])
})

test('an answer that a newer question has overtaken never comes', async () => {
  const latest = useLatest()
  const answers: string[] = []
  const ask = (text: string, ms: number) =>
    void latest(() => new Promise<string>((resolve) => setTimeout(resolve, ms, text))).then((text) =>
      answers.push(text),
    )
  ask('slow', 20)
  ask('quick', 1)
  await new Promise((resolve) => setTimeout(resolve, 40))
  expect(answers).toEqual(['quick'])
})
