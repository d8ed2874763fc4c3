import { onScopeDispose } from 'vue'
import { ApiError } from '@api/http'
import { useLoad } from './load'
import { goOn } from './navigation'
import { tellMissing } from './questions'

/** The record of a screen, read as by `useLoad`. One that is gone is told of, and leads to the `list` where it stood. */
export function useRecord<T>(list: string, read: () => PromiseLike<T | undefined>) {
  let left = false
  onScopeDispose(() => (left = true))
  const missing = new ApiError(404, {})

  return useLoad<T>(async () => {
    try {
      const found = await read()
      if (found !== undefined) return found
      throw missing
    } catch (error) {
      if (!(error instanceof ApiError) || error.status !== 404) throw error
      await tellMissing()
      if (!left) await goOn(list)
      throw error
    }
  })
}
