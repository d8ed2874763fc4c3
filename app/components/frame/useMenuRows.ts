import { onScopeDispose, shallowRef } from 'vue'
import { useLatest } from '@/core/screen/latest'

/**
 * Rows that a menu of the header shows. They are read once the first screen had its turn, so that the menu opens filled,
 * and with `load` whenever it opens.
 */
export function useMenuRows<T>(read: () => Promise<T[]>, wait: number) {
  const rows = shallowRef<T[]>()
  const latest = useLatest()
  const load = () =>
    latest(read).then(
      (answer) => void (rows.value = answer),
      () => undefined,
    )
  const timer = setTimeout(load, wait)
  onScopeDispose(() => clearTimeout(timer))
  return { rows, load }
}
