import { computed } from 'vue'

/**
 * Rows that are ticked, by id and on whatever page. The box in the heading stands for the rows of the page shown: nobody
 * ticks what is out of sight.
 */
export function useTicks<Id>(ticked: () => Id[], onPage: () => Id[], change: (ids: Id[]) => void) {
  const ids = computed(() => new Set(ticked()))
  const isTicked = (id: Id) => ids.value.has(id)
  const all = computed(() => onPage().length > 0 && onPage().every(isTicked))
  const some = computed(() => !all.value && onPage().some(isTicked))

  function put(changed: Id[], on: boolean) {
    const others = ticked().filter((id) => !changed.includes(id))
    change(on ? [...others, ...changed] : others)
  }
  const tick = (id: Id) => put([id], !isTicked(id))
  const tickAll = () => put(onPage(), !all.value)
  return { isTicked, all, some, tick, tickAll }
}
