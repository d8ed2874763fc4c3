import { Notify } from 'quasar'
import { t } from './language'

const colors = { success: 'positive', error: 'negative', warning: 'warning', info: 'info' }

export interface ToastOptions {
  title?: string
  kind?: keyof typeof colors
  /** Milliseconds until it closes; 0 keeps it open until it is tapped. */
  time?: number
  /** A tap anywhere on the toast. */
  onTap?: () => void
  /** Text of a button on its right, which does the same as a tap. */
  button?: string
  place?: 'top-right' | 'top'
}

/** Shows a short notice. Keys of the dictionary are translated; any other text shows as it is, never as markup. */
export function toast(
  text: string,
  { title, kind = 'success', time = 3000, onTap, button, place = 'top-right' }: ToastOptions = {},
): void {
  const close = Notify.create({
    type: colors[kind],
    message: t(title || text),
    caption: title && t(text),
    position: place,
    timeout: time,
    progress: time > 0,
    group: false,
    actions: button ? [{ label: t(button), color: 'white', noDismiss: true }] : [],
    attrs: {
      role: 'alert',
      onClick() {
        close()
        onTap?.()
      },
    },
  })
}
