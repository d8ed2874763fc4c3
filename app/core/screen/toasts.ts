import { mdiClose } from '@mdi/js'
import { Notify } from 'quasar'
import { t, textsLoaded } from '@/core/text/language'

const types = { success: 'positive', error: 'negative', warning: 'warning', info: 'info' }

export interface ToastOptions {
  title?: string
  kind?: keyof typeof types
  /** Milliseconds until it closes by itself; 0 for never. */
  time?: number
  /** What a tap on it does, besides closing it. */
  onTap?: () => void
  /** Names what a tap does with a button at its end. */
  button?: string
  /** Has a cross that closes it without the tap's effect. */
  closable?: boolean
}

/**
 * Shows a short notice. Keys of the dictionary are translated; any other text shows as it is, never as markup. The
 * answered function closes it.
 */
export function toast(text: string, options: ToastOptions = {}): () => void {
  let close = () => {}
  // A call may be refused before the first texts have arrived.
  void textsLoaded().then(() => (close = show(text, options)))
  return () => close()
}

function show(text: string, options: ToastOptions): () => void {
  const { title, kind = 'success', time = 3000, onTap, button, closable } = options
  // On a phone the screen makes room for it, until the next one opens.
  document.documentElement.classList.add('noticed')
  let crossed = false
  const close = Notify.create({
    type: types[kind],
    message: t(title || text),
    caption: title && t(text),
    // Over the screen's title: the buttons stand beside and below it.
    position: 'top-left',
    timeout: time,
    progress: time > 0,
    group: false,
    // Its buttons stand beside the text where there is room: below it they would cover what follows the title.
    multiLine: innerWidth < 600 && !!button,
    actions: [
      ...(button ? [{ label: t(button), color: 'white', noDismiss: true, handler() {} }] : []),
      ...(closable
        ? [
            {
              icon: mdiClose,
              color: 'white',
              round: true,
              'aria-label': t('Common.CLOSE'),
              handler: () => (crossed = true),
            },
          ]
        : []),
    ],
    attrs: {
      role: 'alert',
      onClick() {
        close()
        if (!crossed) onTap?.()
      },
    },
  })
  return close
}
