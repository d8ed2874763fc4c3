import { computed, nextTick, onBeforeUnmount, onMounted, ref, watch, type Ref } from 'vue'
import { useQuasar } from 'quasar'
import { nameOf, type Column } from './useRecords'

/** What the button that folds a row out takes. */
const BUTTON = 40

/**
 * On a tablet, the columns that have no room beside the others: the last ones first, never what a phone's card shows.
 * Nor any that `isNeeded` names.
 */
export function useRoom<T>(
  scroller: Ref<HTMLElement | null>,
  columns: () => Column<T>[],
  rows: () => unknown,
  isNeeded: (column: Column<T>) => boolean,
) {
  const { screen } = useQuasar()
  const names = ref<string[]>([])

  function fit() {
    const box = scroller.value
    if (!box || screen.width < 600 || screen.width >= 1024) return
    let missing = box.scrollWidth - box.clientWidth
    if (missing <= 0) return
    if (!box.querySelector('.more')) missing += BUTTON
    const shown = columns().filter((column) => !names.value.includes(nameOf(column)))
    const widths = [...box.querySelectorAll<HTMLElement>('th:not(.tick, .corner)')].map((th) => th.offsetWidth)
    const cut: string[] = []
    for (let place = shown.length - 1; place > 0 && missing > 0; place--) {
      const column = shown[place]!
      if (column.card || isNeeded(column)) continue
      cut.push(nameOf(column))
      missing -= widths[place] ?? 0
    }
    if (!cut.length) return
    names.value = [...names.value, ...cut]
    void nextTick(fit)
  }
  function begin() {
    names.value = []
    void nextTick(fit)
  }

  watch(rows, fit, { flush: 'post' })
  watch(() => columns().map(nameOf).join(), begin)
  let width = 0
  const observer = new ResizeObserver(([entry]) => {
    if (entry!.contentRect.width === width) return
    width = entry!.contentRect.width
    begin()
  })
  onMounted(() => observer.observe(scroller.value!.parentElement!))
  onBeforeUnmount(() => observer.disconnect())

  return computed(() => columns().filter((column) => names.value.includes(nameOf(column))))
}
