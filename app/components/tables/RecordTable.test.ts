import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, test, vi } from 'vitest'
import { currency } from '@/rules/money'
import RecordTable, { type Column } from './RecordTable.vue'

interface Order {
  id: number
  customer: string
  car: string
  total: number
}
const orders: Order[] = [
  { id: 1, customer: 'Zoé Ruiz', car: 'Jetta', total: 20 },
  { id: 2, customer: 'Ángel Núñez', car: 'Versa', total: 1250 },
  { id: 3, customer: 'Ana Núñez', car: 'Jetta GLI', total: 3 },
]
const columns: Column<Order>[] = [
  { title: 'Customer', text: (order) => order.customer, filter: true },
  { title: 'Car', text: (order) => order.car, filter: ['Jetta', 'Versa'] },
  { title: 'Total', text: ({ total }) => currency(total), sort: ({ total }) => total, filter: true, right: true },
]

interface Props {
  rows?: Order[]
  total?: number
  loading?: boolean
  hidden?: (order: Order) => boolean
  onOpen?: (order: Order) => void
}
function show(props: Props = {}) {
  const table = mount(RecordTable<Order>, {
    global: { plugins: [Quasar] },
    props: { rows: orders, columns, pageSize: 10, ...props },
    slots: { 'cell-Car': '<button>Car</button>' },
  })
  const names = () => table.findAll('tbody tr').map((row) => row.get('td').text())
  const press = (text: string) =>
    table
      .findAll('button')
      .find((button) => button.text() === text)!
      .trigger('click')
  return { table, names, press }
}

test('finds every typed word in any field, whatever its accents, and marks it', async () => {
  const { table, names } = show()
  await table.get('input').setValue('nunez  JET')
  expect(names()).toEqual(['Ana Núñez'])
  expect(table.findAll('mark').map((mark) => mark.text())).toEqual(['Núñez'])
})

test('finds a phone number and plates however they are grouped', async () => {
  const rows = [{ id: 4, customer: 'Eva Ruiz (555)210-3344', car: 'Jetta MTR-83-27', total: 1 }, ...orders]
  const { table, names } = show({ rows })
  for (const typed of ['5552103344', '55 5210 3344', '(555)210', 'mtr8327', 'MTR-83']) {
    await table.get('input').setValue(typed)
    expect(names()).toEqual([rows[0]!.customer])
  }
})

test('sorts names as in Spanish and amounts by their value, and filters single columns', async () => {
  const { table, names, press } = show()
  await press('Customer')
  expect(names()).toEqual(['Ana Núñez', 'Ángel Núñez', 'Zoé Ruiz'])
  await press('Total')
  await press('Total')
  expect(names()).toEqual(['Ángel Núñez', 'Zoé Ruiz', 'Ana Núñez'])

  await table.get('select').setValue('Jetta')
  expect(names()).toEqual(['Zoé Ruiz'])
  await table.get('select').setValue('')
  await table.get('th input').setValue('nuñ')
  expect(names()).toEqual(['Ángel Núñez', 'Ana Núñez'])
  for (const typed of ['1250', '$1,250.00']) {
    await table.get('th.right input').setValue(typed)
    expect(names()).toEqual(['Ángel Núñez'])
  }
})

test('takes away at once what a filter of the server will not find, and leaves the rest to the server', async () => {
  const { table, names } = show({ total: 300, loading: true })
  await table.get('th input').setValue('nuñ')
  expect(names()).toEqual(['Ángel Núñez', 'Ana Núñez'])
  await table.setProps({ loading: false })
  expect(names()).toHaveLength(3)
})

test('lets the next code of a reader take the place of the last one', async () => {
  const input = show().table.get('th input')
  await input.setValue('FIL-102')
  await input.trigger('keydown', { key: 'Enter' })
  expect(input.element).toMatchObject({ selectionStart: 0, selectionEnd: 7 })
})

test('keeps page, order and search when the rows are read anew', async () => {
  const many = (count: number) => Array.from({ length: count }, (_, id) => ({ ...orders[0]!, id, customer: `C${id}` }))
  const { table, names, press } = show({ rows: many(35), hidden: (order) => order.id === 11 })
  await table.get('input').setValue('c')
  await press('Customer')
  await press('2')
  expect(names()).toHaveLength(9)
  await table.setProps({ rows: [] })
  await table.setProps({ rows: many(14) })
  expect(names()).toEqual(['C10', 'C12', 'C13'])
  expect(table.get('input').element.value).toBe('c')
})

test('opens a row by a click or Enter, but not by what stands in it', async () => {
  const onOpen = vi.fn()
  const { table } = show({ onOpen })
  await table.get('tbody button').trigger('click')
  expect(onOpen).not.toHaveBeenCalled()
  await table.get('tbody td').trigger('click')
  await table.findAll('tbody tr')[1]!.trigger('keydown', { key: 'Enter' })
  expect(onOpen.mock.calls).toEqual([[orders[0]], [orders[1]]])
})

test('takes one row into the way of the Tab key, with what stands in it', async () => {
  const { table } = show()
  const reached = () =>
    table.findAll('tbody tr, tbody button').map(({ element }) => (element as HTMLElement).tabIndex === 0)
  expect(reached()).toEqual([true, true, false, false, false, false])
  await table.findAll('tbody tr')[2]!.trigger('focusin')
  expect(reached()).toEqual([false, false, false, false, true, true])
})
