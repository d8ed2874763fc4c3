import { getCurrentScope, onScopeDispose, ref } from 'vue'
import { ApiError } from '@api/http'
import { isTold } from './action'
import { toast } from './toasts'

/**
 * Reads what a screen shows, at once. A failure is told and offers to try again, until it succeeds or the screen is
 * left.
 */
export function useReading(read: () => Promise<unknown>) {
  const reading = ref(false)
  let left = false
  let close = () => {}

  async function run() {
    if (reading.value) return
    reading.value = true
    try {
      await read()
    } catch (error) {
      if (!(error instanceof ApiError)) console.error(error)
      if (left || isTold(error)) return
      close = toast('App.NOT_READ', { kind: 'error', time: 0, button: 'App.Files.RETRY', closable: true, onTap: run })
    } finally {
      reading.value = false
    }
  }
  if (getCurrentScope())
    onScopeDispose(() => {
      left = true
      close()
    })
  void run()
  return { reading }
}
