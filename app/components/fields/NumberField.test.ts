import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, test } from 'vitest'
import NumberField from './NumberField.vue'

test.each([
  ['12.5', 12.5],
  ['1,200', 1200],
  ['7501234500128', undefined],
])('"%s" counts as %s', async (typed, quantity) => {
  const field = mount(NumberField, { global: { plugins: [Quasar] }, props: { label: 'Cantidad', modelValue: 1 } })
  await field.get('input').setValue(typed)
  expect(field.emitted('update:modelValue')).toEqual([[quantity]])
})
