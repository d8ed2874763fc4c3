import { expect, test } from 'vitest'
import { mergeEntries, newEntry } from './entries'

const builtIn = [0, 1].map((id) => ({ id, description: `${id}`, show: true, order: id, original_order: id }))
const own = { id: 7, description: 'Lavado', show: false, order: 2 }

test('a new status takes the next free id, and that of one just removed', () => {
  expect(newEntry([...builtIn, own])).toMatchObject({ id: 8, order: 3, show: true, description: '' })
  expect(newEntry([own, ...builtIn])).toMatchObject({ id: 8, order: 2 })
})

test('two who edit the statuses keep what each has added, moved or set, and nothing of the editing', () => {
  const before = [...builtIn, own]
  const painting = { id: 8, description: 'Pintura', show: true, order: 3, added: true }
  const edited = [{ ...own, open: true, before: 'x' }, ...builtIn, painting]
  const testing = { id: 8, description: 'Prueba', show: true, order: 3 }
  const now = [{ ...builtIn[0]!, sendSurvey: true }, builtIn[1]!, { ...own, show: true }, testing]
  const merged = [
    { id: 7, description: 'Lavado', show: true, order: 0 },
    { ...builtIn[0], order: 1, sendSurvey: true },
    { ...builtIn[1], order: 2 },
    { id: 9, description: 'Pintura', show: true, order: 3 },
    { ...testing, order: 4 },
  ]
  expect(mergeEntries(before, edited, now)).toEqual(merged)
})
