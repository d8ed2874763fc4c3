import { computed, ref, watch, type Ref } from 'vue'
import { countField } from '@/core/screen/validity'
import type { FieldRule } from './fieldRules'

/**
 * The rules of a field: the form around it learns whether they are kept, and `checks` tell the person once `edited` is
 * set. A required field that was only passed by is no mistake yet.
 */
export function useRules(
  rules: () => FieldRule[],
  value: () => unknown,
  field: Readonly<Ref<{ resetValidation: () => void } | null>>,
) {
  countField(() => rules().every((rule) => rule(value()) === true))
  const edited = ref(false)
  const checks = computed(() => rules().map((rule) => () => !edited.value || rule(value())))
  // What is wrong with a value that may no longer be changed is nobody's fault.
  watch(
    () => rules().length > 0,
    () => field.value?.resetValidation(),
    { flush: 'post' },
  )
  return { edited, checks }
}
