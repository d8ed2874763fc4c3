import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, test } from 'vitest'
import AmountField from './AmountField.vue'

test.each([
  ['1234.5', 1234.5, '1,234.50'],
  ['$1,234.50', 1234.5, '1,234.50'],
  ['10.559', 10.56, '10.56'],
  ['', 0, '0.00'],
  ['12 pesos', NaN, '12 pesos'],
  ['7501234500128', NaN, '7501234500128'],
])('"%s" gives %d and is shown as "%s"', async (typed, amount, shown) => {
  const field = mount(AmountField, { global: { plugins: [Quasar] }, props: { label: 'Precio', modelValue: 7 } })
  const input = field.get('input')
  await input.trigger('focusin')
  // A part was picked: its price comes after the focus.
  await field.setProps({ modelValue: 630 })
  expect(input.element.value).toBe('630')
  await input.setValue(typed)
  expect(field.emitted('update:modelValue')!.at(-1)).toEqual([amount])
  await field.setProps({ modelValue: amount })
  expect(input.element.value).toBe(typed)
  await input.trigger('focusout')
  await expect.poll(() => input.element.value).toBe(shown)
})
