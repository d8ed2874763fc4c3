import { computed, type ComputedRef } from 'vue'
import { fold } from './words'

/**
 * What each record may be found by. It is put together once, and anew only after that record has changed: thousands may
 * be searched while more of them arrive.
 */
export function searchTexts<T extends object>(write: (record: T) => unknown[]) {
  const texts = new WeakMap<T, ComputedRef<string>>()
  return (record: T): string => {
    const known = texts.get(record)
    if (known) return known.value
    const text = computed(() => fold(write(record).join('\n')))
    texts.set(record, text)
    return text.value
  }
}
