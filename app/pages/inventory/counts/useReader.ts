import { onScopeDispose } from 'vue'
import { openDialogs } from '@/core/screen/dialogs'
import { codeReader } from './codeReader'

/**
 * A barcode reader types like a keyboard, wherever the cursor is. `take` gives whether the code was meant for the screen:
 * its Enter then presses no button and sends no form.
 */
export function useReader(take: (code: string, field: HTMLInputElement | undefined) => boolean) {
  const read = codeReader()
  const listen = (event: KeyboardEvent) => {
    const field = event.target instanceof HTMLInputElement ? event.target : undefined
    const code = read(event, !!field)
    if (!code || openDialogs.some(({ shown }) => shown) || !take(code, field)) return
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  addEventListener('keydown', listen, true)
  onScopeDispose(() => removeEventListener('keydown', listen, true))
}
