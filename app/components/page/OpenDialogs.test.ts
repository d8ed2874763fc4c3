import { mount } from '@vue/test-utils'
import { QDialog, Quasar } from 'quasar'
import { expect, test, vi } from 'vitest'
import { openDialog } from '@/core/screen/dialogs'
import { go, setQuery } from '@/core/screen/navigation'
import { choose } from '@/core/screen/questions'
import { router } from '@/core/screen/router'
import { toast } from '@/core/screen/toasts'
import OpenDialogs from './OpenDialogs.vue'

vi.mock('@/core/screen/toasts')

test('a dialog stays while its screen changes its own address, and goes with the screen', async () => {
  await go('clients')
  const page = mount(OpenDialogs, { global: { plugins: [[Quasar, {}], router] } })
  const answer = choose({ buttons: { yes: 'Common.YES' } })
  await setQuery({ search: 'ana' })
  const isShown = () => page.getComponent(QDialog).props('modelValue')
  expect([router.currentRoute.value.fullPath, isShown()]).toEqual(['/app/clients?search=ana', true])
  await go('messages')
  expect([isShown(), await answer]).toEqual([false, undefined])
  // It fades out first, and gives the focus back once it is gone.
  await vi.waitFor(() => expect(page.findComponent(QDialog).exists()).toBe(false), 10_000)
})

test('a dialog whose code cannot be loaded counts as dismissed, which is told', async () => {
  expect(await openDialog(() => Promise.reject(new Error('offline')))).toBeUndefined()
  expect(toast).toHaveBeenCalledOnce()
})
