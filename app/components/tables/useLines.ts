import { nextTick, shallowReactive, toRaw } from 'vue'
import { restore } from '@/core/screen/draft'

interface Editing<L> {
  /** Added here and not accepted yet: Escape takes it away again. */
  isNew: boolean
  /** The line as it was before it was touched. */
  before?: L
  /** The line is open for typing. */
  open: boolean
}

const keys = new WeakMap<object, number>()
let count = 0
/** Names a record for as long as it lives, whatever its place and id, so that its fields stay with it on the screen. */
export function keyOf(record: object): number {
  const raw = toRaw(record)
  if (!keys.has(raw)) keys.set(raw, ++count)
  return keys.get(raw)!
}

/**
 * Lines that are edited one by one in place: Enter accepts, Escape restores. `lines` gives the list that the lines stand
 * in. At most one new line waits to be filled in: asked for another one, the waiting one flashes.
 */
export function useLines<L extends object>(lines: () => L[]) {
  const editing = shallowReactive(new Map<object, Editing<L>>())
  const find = (line: L) => editing.get(toRaw(line))

  const isOpen = (line: L) => find(line)?.open ?? false
  const isNew = (line: L) => find(line)?.isNew ?? false
  const before = (line: L) => find(line)?.before
  const waiting = () => lines().find(isNew)

  /** Adds a new line, open unless it is a copy that is complete already. */
  function add(line: L, open = true) {
    lines().push(line)
    editing.set(toRaw(line), { isNew: true, open })
  }
  const edit = (line: L) =>
    void editing.set(toRaw(line), { isNew: isNew(line), before: { ...toRaw(line) }, open: true })
  /** Leaves the line as it was typed. */
  const close = (line: L) => void editing.delete(toRaw(line))

  function takeOut(line: L) {
    const list = lines()
    const place = list.findIndex((other) => toRaw(other) === toRaw(line))
    if (place >= 0) list.splice(place, 1)
    close(line)
  }
  function cancel(line: L) {
    const was = before(line)
    if (!was || isNew(line)) return takeOut(line)
    restore(line, was)
    close(line)
  }

  /**
   * Puts the cursor into the line that waits to be filled in, which bears the class "new-line". It flashes if it was
   * there before.
   */
  async function goToNew(list: HTMLElement | null, wasThere: boolean) {
    await nextTick()
    const row = list?.querySelector<HTMLElement>('.new-line')
    row?.querySelector<HTMLElement>('input, button')?.focus()
    if (wasThere) row?.animate([{ background: '#ffe8a3' }, {}], { duration: 1000 })
  }

  return { isOpen, isNew, before, waiting, add, edit, close, takeOut, cancel, goToNew }
}
