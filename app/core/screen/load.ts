import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { ApiError } from '@api/http'
import { isTold } from './action'
import { toast } from './toasts'

/**
 * What a screen shows, read at once and whenever it calls `reload`: `<LoadState :load>` draws its states. If a later read
 * fails, what stands stays, and the failure is told with a way to try again. Whoever calls `reload` need not mind it.
 * A long first read may `show` what is there already.
 */
export function useLoad<T>(read: (show: (part: T) => void) => PromiseLike<T>) {
  const data = shallowRef<T>()
  const failed = ref(false)
  const loading = ref(true)
  let newest = 0
  let closeNotice = () => {}

  async function reload(): Promise<void> {
    const mine = ++newest
    closeNotice()
    failed.value = false
    loading.value = true
    const begun = data.value === undefined
    try {
      const answer = await read((part) => {
        if (begun && mine === newest) data.value = part
      })
      if (mine === newest) data.value = answer
    } catch (error) {
      if (!(error instanceof ApiError)) console.error(error)
      if (mine !== newest) return
      failed.value = true
      if (data.value !== undefined && !isTold(error))
        closeNotice = toast('App.NOT_READ', {
          kind: 'error',
          time: 0,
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
    closeNotice()
  })
  void reload()
  return reactive({ data, failed, loading, empty: computed(() => data.value === undefined), reload })
}
export type Load<T> = Pick<ReturnType<typeof useLoad<T>>, 'failed' | 'reload'> & { data?: T }
