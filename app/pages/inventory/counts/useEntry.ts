import { reactive, ref, shallowRef } from 'vue'
import type { Part } from '@api/models/inventory'
import { openNewPart } from '../index'
import { refuse } from '@/components/lines/useLines'
import { useAction } from '@/core/screen/action'
import { toast } from '@/core/screen/toasts'
import { t } from '@/core/text/language'
import { lineOf, type CountLine } from './countLines'
import { findParts } from './findParts'
import { knownOf } from './meant'

/** The part to count next: looked up by its code or name, it waits for its quantity, and no other one takes its place. */
export function useEntry(lines: () => CountLine[], add: (line: CountLine) => void) {
  const text = ref('')
  const part = shallowRef<Part>()
  const quantity = ref<number>()
  /** What was looked for in vain. */
  const unknown = ref('')
  /** The part that has a line already. */
  const included = ref('')
  /** Parts that share the name looked for. */
  const offered = shallowRef<Part[]>([])

  function clear() {
    unknown.value = included.value = ''
    offered.value = []
  }
  function empty() {
    clear()
    text.value = ''
    part.value = quantity.value = undefined
  }
  function pick(found: Part) {
    empty()
    const line = lines().find(({ partId }) => partId === found.id)
    if (line) included.value = line.name
    else part.value = found
  }

  const refuseOther = () => refuse(`${t('App.Counts.QUANTITY_FIRST')} ${part.value?.name}`)
  const { run, busy } = useAction(
    async (typed: string) => {
      const found = await findParts(typed)
      if (found.length === 1) return pick(found[0]!)
      clear()
      offered.value = found
      if (!found.length) unknown.value = typed
    },
    { undo: (typed) => (text.value ||= typed) },
  )
  let before: Promise<unknown> = Promise.resolve()
  /** A reader may send the next code before the last one was found. */
  function look(typed: string) {
    text.value = ''
    before = before.then(() => (part.value ? refuseOther() : run(typed)))
  }

  async function register() {
    const made = await openNewPart(knownOf(unknown.value), { noStock: true })
    if (!made) return
    toast('Common.REGISTER_SUCCESS', { title: 'Common.READY' })
    pick(made)
  }

  function accept() {
    if (!part.value || !quantity.value) return
    add(lineOf(part.value, quantity.value))
    empty()
  }
  /** Before the count is saved: gives whether no part is left without its quantity. */
  function settle() {
    accept()
    return !part.value || refuseOther()
  }

  return reactive({
    text,
    part,
    quantity,
    unknown,
    included,
    offered,
    busy,
    clear,
    empty,
    pick,
    look,
    refuseOther,
    register,
    accept,
    settle,
  })
}
