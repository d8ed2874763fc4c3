import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, test } from 'vitest'
import { reactive } from 'vue'
import type { PartLine } from '@api/models/services'
import PartForm from './PartForm.vue'

test.each([
  ['Bujía', 7],
  ['bujía ', 7],
  ['Bujía de cobre', null],
])('the part "Bujía", typed over with "%s", is then part %j', async (typed, partId) => {
  const line = reactive<PartLine>({ partId: 7, name: 'Bujía' })
  const form = mount(PartForm, { global: { plugins: [Quasar] }, props: { line, isNew: false } })
  const name = form.get('input')
  name.element.select()
  name.element.dispatchEvent(new InputEvent('beforeinput', { inputType: 'insertText', data: typed[0]!, bubbles: true }))
  expect(line.partId).toBeNull()
  for (const end of typed.split('').keys()) await name.setValue(typed.slice(0, end + 1))
  await name.trigger('focusout')
  expect(line.partId).toBe(partId)
})
