import { nextTick, shallowReactive, toRaw } from 'vue'

interface Editing<L> {
  /** The line as it was before it was touched; a new one has none. */
  before?: L
  /** The line is open for typing. */
  open: boolean
}

/**
 * Lines that are edited one by one in place: Enter accepts, Escape restores. `lines` gives the list that the lines stand
 * in. At most one new line waits to be filled in: asked for another one, the waiting one flashes.
 */
export function useLines<L extends object>(lines: () => L[]) {
  const editing = shallowReactive(new Map<object, Editing<L>>())
  const find = (line: L) => editing.get(toRaw(line))

  const isOpen = (line: L) => find(line)?.open ?? false
  const isNew = (line: L) => editing.has(toRaw(line)) && !find(line)!.before
  const waiting = () => lines().find(isNew)

  /** Adds a new line, open unless it is a copy that is complete already. */
  function add(line: L, open = true) {
    lines().push(line)
    editing.set(toRaw(line), { open })
  }
  const edit = (line: L) =>
    void editing.set(toRaw(line), { before: find(line)?.before ?? { ...toRaw(line) }, open: true })
  /** Leaves the line as it was typed. */
  const close = (line: L) => void editing.delete(toRaw(line))

  function takeOut(line: L) {
    const list = lines()
    const place = list.findIndex((other) => toRaw(other) === toRaw(line))
    if (place >= 0) list.splice(place, 1)
    close(line)
  }
  function cancel(line: L) {
    const before = find(line)?.before
    if (!before) return takeOut(line)
    for (const field of Object.keys(line)) if (!(field in before)) Reflect.deleteProperty(line, field)
    Object.assign(line, before)
    close(line)
  }

  /** Draws the eye to the new line that still waits, which bears the class "new-line". */
  async function flash(root?: HTMLElement | null) {
    await nextTick()
    const row = root?.querySelector<HTMLElement>('.new-line')
    row?.scrollIntoView({ block: 'nearest' })
    row?.animate([{ background: '#ffe8a3' }, {}], { duration: 1000 })
    row?.querySelector('input')?.focus()
  }

  return { isOpen, isNew, waiting, add, edit, close, takeOut, cancel, flash }
}
