import { expect, test } from 'vitest'
import type { ReceptionTemplate } from '@api/models/services'
import { formOf, putTemplate, templateOf, type OwnItem } from './templates'

const own = (name: string): OwnItem => ({ name, fine: 'Sí', damaged: 'Roto', missing: 'No', vehicleTypes: [3, 1] })
const keys = ({ options }: ReceptionTemplate) => options.map(({ hashValue }) => hashValue)

test('a changed checklist keeps the keys that older orders have their answers under', () => {
  const saved = templateOf({ name: 'Taxis', standard: ['radio', 'luces'], own: [own('Taxímetro'), own('Tarjeta')] })
  const form = formOf(saved)
  form.own = [form.own[1]!, own('Copete')]
  const changed = templateOf(form, saved.id, 1700000000000)
  expect(keys(changed)).toEqual(['luces', 'radio', keys(saved)[3], '1700000000000-1'])
  expect(changed.options[2]).toEqual(saved.options[3])
  expect(changed.options[2]!.vehicleTypeShow).toEqual([1, 3])
})

test('a checklist takes its place in the list as it is stored now, or the end of it', () => {
  const entry = (id: string, name = id) => ({ id, name, options: [] })
  const list = [entry('a'), entry('b')]
  expect(putTemplate(list, entry('a', 'new'))).toEqual([entry('a', 'new'), entry('b')])
  expect(putTemplate(list, entry('c'))).toEqual([...list, entry('c')])
  expect(putTemplate(undefined, entry('c'))).toEqual([entry('c')])
})
