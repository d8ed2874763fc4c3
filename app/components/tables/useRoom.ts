import { computed, nextTick, onBeforeUnmount, onMounted, ref, watch, type Ref } from 'vue'
import { useQuasar } from 'quasar'
import { nameOf, type Column } from './useRecords'

/** What the button that folds a row out takes. */
const BUTTON = 40

/** Unless on a phone, the columns that have no room beside the others: those worth least first, of them the last ones. */
export function useRoom<T>(
  scroller: Ref<HTMLElement | null>,
  columns: () => Column<T>[],
  rows: () => unknown,
  /** Infinite for one that always stays. */
  worth: (column: Column<T>) => number,
) {
  const { screen } = useQuasar()
  const names = ref<string[]>([])

  function fit() {
    const box = scroller.value
    if (!box || screen.width < 600) return
    let missing = box.scrollWidth - box.clientWidth
    if (missing <= 0) return
    if (!box.querySelector('.more')) missing += BUTTON
    const shown = columns().filter((column) => !names.value.includes(nameOf(column)))
    const widths = [...box.querySelectorAll<HTMLElement>('th:not(.tick, .corner)')].map((th) => th.offsetWidth)
    const candidates = shown
      .map((column, place) => ({ name: nameOf(column), place, worth: worth(column) }))
      .filter(({ place, worth }) => place && worth < Infinity)
      .sort((one, other) => one.worth - other.worth || other.place - one.place)
    const cut: string[] = []
    for (const { name, place } of candidates) {
      if (missing <= 0) break
      cut.push(name)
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
