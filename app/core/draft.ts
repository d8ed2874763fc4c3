import { ref, toValue, type MaybeRefOrGetter, type Ref } from 'vue'

/** A copy that shares nothing with the record. */
export function deepCopy<T>(value: T): T {
  if (value instanceof Date) return new Date(value) as T
  if (Array.isArray(value)) return value.map(deepCopy) as T
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(Object.entries(value).map(([key, part]) => [key, deepCopy(part)])) as T
}

/** A copy to edit: the record itself stays as it is until the draft is saved. `reset` copies it anew. */
export function useDraft<T>(record: MaybeRefOrGetter<T>) {
  const copy = () => deepCopy(toValue(record))
  const draft = ref(copy()) as Ref<T>
  const reset = () => {
    draft.value = copy()
  }
  return { draft, reset }
}
