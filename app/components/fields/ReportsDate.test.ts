import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import ReportsDate from './ReportsDate.vue'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 0, 15, 10, 30), toFake: ['Date'] })
})
afterEach(async () => {
  vi.useRealTimers()
  // The calendar fades for a moment longer, and still needs its page.
  await new Promise((faded) => setTimeout(faded, 400))
  document.body.innerHTML = ''
})

test('gives this month up to now at once, then whole days of the chosen range', async () => {
  const field = mount(ReportsDate, { attachTo: document.body, global: { plugins: [Quasar] } })
  const given = () => field.emitted('update:modelValue')!.at(-1)
  expect(given()).toEqual([{ startDate: new Date(2026, 0, 1), endDate: new Date(2026, 0, 15, 10, 30) }])

  async function choose(...texts: string[]) {
    await field.get('button').trigger('click')
    for (const text of texts) {
      const button = [...document.querySelectorAll('button')].find(({ textContent }) => textContent === text)!
      button.click()
      await nextTick()
    }
  }
  // Both days lie inside the range chosen so far.
  await choose('3', '10')
  expect(given()).toEqual([{ startDate: new Date(2026, 0, 3), endDate: new Date(2026, 0, 10, 23, 59, 59, 999) }])
  await choose('DateRanges.TODAY')
  expect(given()).toEqual([{ startDate: new Date(2026, 0, 15), endDate: new Date(2026, 0, 15, 23, 59, 59, 999) }])
  await choose('DateRanges.LAST_MONTH')
  expect(given()).toEqual([{ startDate: new Date(2025, 11, 1), endDate: new Date(2025, 11, 31, 23, 59, 59, 999) }])
  expect(field.text()).toContain('01/12 - 31/12')
})
