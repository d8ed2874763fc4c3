import { computed, nextTick, ref, useTemplateRef, watch, type Ref } from 'vue'
import type { QInput } from 'quasar'
import type { FieldRule } from './fieldRules'
import { useRules } from './useRules'

/** A bar-code reader types wherever the cursor stands, and nobody charges or counts so much. */
export const CODE = 1e9

interface Options {
  rules: () => FieldRule[]
  /** What a typed text gives the model. */
  read: (text: string) => number | undefined
  /** The text of the model, plainer while the field has the focus. */
  show: (value: number | undefined, focused: boolean) => string
}

/**
 * What the fields for numbers do with their `input`. The text that a person types stays as it is until they leave, and
 * longer if it breaks a rule; the model changes by typing alone. Entering the field selects all of it: a new amount
 * replaces the old one, as in a spreadsheet.
 */
export function useNumber(model: Ref<number | undefined>, { rules, read, show }: Options) {
  const typed = ref<string>()
  const focused = ref(false)
  const text = computed(() => typed.value ?? show(model.value, focused.value))
  const input = useTemplateRef<QInput>('input')
  const { edited, checks } = useRules(rules, () => model.value ?? typed.value, input)
  // The number came from elsewhere, as with the price of a part that was picked.
  watch(model, (value) => {
    // Nobody has typed since the field was entered: the next digit replaces the new number too.
    if (typed.value === undefined) void select()
    else if (!Object.is(value, read(typed.value))) typed.value = undefined
  })

  const failure = computed(() =>
    rules()
      .map((rule) => rule(model.value ?? typed.value))
      .find((answer) => answer !== true),
  )
  // Another field may change what this one must keep to, as the choice of what is paid does with the amount.
  watch(
    failure,
    (fails) => {
      if (focused.value || (fails && !model.value)) return
      edited.value = true
      void input.value?.validate()
    },
    { flush: 'post' },
  )
  /** Once the focus has changed the text. */
  const select = async () => {
    await nextTick()
    if (focused.value) input.value?.select()
  }
  let entering = false
  const listeners = {
    'update:modelValue'(value: string | number | null) {
      edited.value = true
      typed.value = String(value ?? '').trim()
      model.value = read(typed.value)
    },
    focus() {
      focused.value = true
      void select()
    },
    blur() {
      focused.value = false
      if (checks.value.every((check) => check() === true)) typed.value = undefined
    },
    mousedown: () => (entering = !focused.value),
    /** The click that enters the field has put the cursor somewhere into the number. */
    click: () => entering && void select(),
  }
  return { text, checks, listeners }
}
