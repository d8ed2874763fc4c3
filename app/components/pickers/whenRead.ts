import { shallowRef, type ShallowRef } from 'vue'

/** A list to choose from, null as long as it is on its way. What it is for can do without it: after a failure it is empty. */
export function whenRead<T>(reading: PromiseLike<T[]>): ShallowRef<T[] | null> {
  const list = shallowRef<T[] | null>(null)
  reading.then(
    (found) => (list.value = found),
    () => (list.value = []),
  )
  return list
}
