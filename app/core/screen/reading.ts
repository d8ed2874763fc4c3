import { onScopeDispose, ref } from 'vue'
import { ApiError } from '@api/http'
import { isTold } from './action'
import { toast } from './toasts'

/**
 * Reads what a screen shows: at once, and whenever the screen calls `again`. A failure is told and offers to try again,
 * until a later read begins or the screen is left. Whoever calls `again` need not mind it.
 */
export function useReading(read: () => Promise<unknown>) {
  const reading = ref(true)
  let newest = 0
  let close = () => {}

  async function again(): Promise<void> {
    const mine = ++newest
    close()
    reading.value = true
    try {
      await read()
    } catch (error) {
      if (!(error instanceof ApiError)) console.error(error)
      if (mine === newest && !isTold(error))
        close = toast('App.NOT_READ', {
          kind: 'error',
          time: 0,
          button: 'App.Files.RETRY',
          closable: true,
          onTap: again,
        })
    } finally {
      if (mine === newest) reading.value = false
    }
  }
  onScopeDispose(() => {
    newest++
    close()
  })
  void again()
  return { reading, again }
}
