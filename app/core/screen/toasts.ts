import { shallowReactive } from 'vue'
import { Notify } from 'quasar'
import { t, textsLoaded } from '@/core/text/language'

const types = { success: 'positive', error: 'negative', warning: 'warning', info: 'info' }

export interface ToastOptions {
  title?: string
  kind?: keyof typeof types
  /** Milliseconds until it closes by itself. */
  time?: number
  /** What a tap on it does, besides closing it. Such a notice waits for the tap, in a row of its own. */
  onTap?: () => void
  /** Names what a tap does with a button at its end. */
  button?: string
  /** Has a cross that closes it without the tap's effect. */
  closable?: boolean
}

interface Waiting extends ToastOptions {
  id: number
  text: string
  color: string
  close: () => void
}
/** The notices that wait for a tap, the newest first. */
export const waiting = shallowReactive<Waiting[]>([])
let count = 0

/**
 * Shows a short notice. Keys of the dictionary are translated; any other text shows as it is, never as markup. The
 * answered function closes it.
 */
export function toast(text: string, options: ToastOptions = {}): () => void {
  let close = () => {}
  // A call may be refused before the first texts have arrived.
  void textsLoaded().then(() => (close = (options.onTap ? wait : show)(text, options)))
  return () => close()
}

function show(text: string, { title, kind = 'success', time = 3000 }: ToastOptions): () => void {
  const close = Notify.create({
    type: types[kind],
    message: t(title || text),
    caption: title && t(text),
    position: 'top-left',
    timeout: time,
    progress: true,
    group: false,
    attrs: { role: 'alert', onClick: () => close() },
  })
  return close
}

function wait(text: string, options: ToastOptions): () => void {
  const close = () => {
    if (waiting.includes(notice)) waiting.splice(waiting.indexOf(notice), 1)
  }
  const notice = { ...options, id: ++count, text, color: types[options.kind ?? 'success'], close }
  waiting.unshift(notice)
  if (options.time) setTimeout(close, options.time)
  return close
}
