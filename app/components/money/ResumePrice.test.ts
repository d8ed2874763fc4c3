import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { currentUser } from '@/core/account/session'
import ResumePrice from './ResumePrice.vue'

vi.mock('@/core/screen/navigation', () => ({ goBack: () => undefined }))
currentUser.role = 0

const sale = { partsPrice: 400, mastersPrice: 600, price: 1044, customerId: 7, hasIVA: true, ivaRATE: 16 }
function show(type: 'budget' | 'service' | 'sales', changes = {}) {
  const record = reactive({ ...sale, discount: { rate: 10 }, ...changes })
  const block = mount(ResumePrice, { global: { plugins: [Quasar] }, props: { type, record } })
  const amounts = () => block.findAll('dd').map((amount) => amount.text())
  const hints = () => block.findAll('li').map((hint) => hint.text().split('.')[1])
  const save = () => block.findAll('button').find((button) => button.text() === 'Common.SAVE')!
  const waits = () => save().attributes('disabled') !== undefined
  return { record, block, amounts, hints, waits }
}

test('the sums add up to the price; a rate that cannot be leaves them empty, and is not saved', async () => {
  const { record, block, amounts, waits } = show('sales')
  expect(amounts()).toEqual(['$400.00', '$600.00', '10% ($100.00)', '$144.00', '$1,044.00'])
  const rate = block.get('[aria-label="Common.DISCOUNT"]')
  await rate.setValue('150')
  expect(block.emitted('recalculate')).toHaveLength(1)
  expect(record.discount.rate).toBeUndefined()
  await expect.poll(() => block.text()).toContain('El valor es muy alto')
  expect(amounts().slice(2, 4)).toEqual(['', ''])
  expect(waits()).toBe(true)
  await rate.setValue('')
  expect(waits()).toBe(false)
  expect(amounts().slice(2, 4)).toEqual(['0% ($0.00)', '$160.00'])
})

test('the extra labour of an order stands below its repairs', () => {
  const order = { partsPrice: 0, mastersPrice: 0, packagesPrice: 850, labour: 150, discount: undefined, price: 1160 }
  expect(show('service', order).amounts()).toEqual(['$850.00', '$150.00', '0% ($0.00)', '$160.00', '$1,160.00'])
})

test.each([
  ['budget', {}, []],
  ['sales', { price: 0 }, ['AT_LEAST_PART_LABOUR']],
  ['sales', { price: -5 }, ['Payments']],
  ['service', {}, ['SELECT_VEHICLE_ERR']],
  ['service', { vehicleId: 3, customerId: null }, ['SELECT_CLIENT_ERR']],
] as const)('a %s with %o lacks %o', (type, changes, missing) => {
  const { hints, waits } = show(type, changes)
  expect(hints()).toEqual(missing)
  expect(waits()).toBe(missing.length > 0)
})
