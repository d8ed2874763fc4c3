import { mount } from '@vue/test-utils'
import { QDialog, Quasar } from 'quasar'
import { expect, test } from 'vitest'
import { go, setQuery } from './navigation'
import QuestionDialog from './QuestionDialog.vue'
import { router } from './router'

test('a dialog stays while its screen changes its own address, and goes with the screen', async () => {
  await go('clients')
  const question = mount(QuestionDialog, {
    props: { buttons: { yes: 'Common.YES' } },
    global: { plugins: [[Quasar, {}], router] },
  })
  const isShown = () => question.getComponent(QDialog).props('modelValue')
  await setQuery({ search: 'ana' })
  expect([router.currentRoute.value.fullPath, isShown()]).toEqual(['/app/clients?search=ana', true])
  await go('messages')
  expect(isShown()).toBe(false)
})
