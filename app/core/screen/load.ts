import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { ApiError } from '@api/http'
import { isTold } from './action'
import { toast } from './toasts'

/**
 * Adds to what has been read so far, and gives it. Nothing comes back once nobody waits for it: the rest need not be
 * read.
 */
export type Show<T> = (add: (standing?: T) => T) => T | undefined

/**
 * What a screen shows, read at once and whenever it calls `reload`: `<LoadState :load>` draws its states. If a later read
 * fails, what stands stays, and the failure is told with a way to try again. Whoever calls `reload` need not mind it.
 * A long read hands over by `show` what is there already; the first one shows it.
 */
export function useLoad<T>(read: (show: Show<T>) => PromiseLike<T>) {
  const data = shallowRef<T>()
  const failed = ref(false)
  const loading = ref(true)
  /** All has been read once, not only a part of it. */
  const whole = ref(false)
  let newest = 0
  let closeNotice = () => {}

  async function reload(): Promise<void> {
    const mine = ++newest
    closeNotice()
    failed.value = false
    loading.value = true
    const parts = data.value === undefined ? data : shallowRef<T>()
    try {
      const answer = await read((add) => (mine === newest ? (parts.value = add(parts.value)) : undefined))
      if (mine !== newest) return
      data.value = answer
      whole.value = true
    } catch (error) {
      if (!(error instanceof ApiError)) console.error(error)
      if (mine !== newest) return
      failed.value = true
      if (data.value !== undefined && !isTold(error))
        closeNotice = toast('App.NOT_READ', {
          kind: 'error',
          button: 'App.Files.RETRY',
          closable: true,
          onTap: reload,
        })
    } finally {
      if (mine === newest) loading.value = false
    }
  }
  onScopeDispose(() => {
    newest++
    // Nothing follows from a read whose screen has gone, be it because its record no longer exists.
    failed.value = true
    closeNotice()
  })
  void reload()
  return reactive({ data, failed, loading, whole, empty: computed(() => data.value === undefined), reload })
}
export type Load<T> = Pick<ReturnType<typeof useLoad<T>>, 'failed' | 'reload'> & { data?: T; loading?: boolean }
