import { expect, test } from 'vitest'
import { newEntry, storedForm } from './entries'

const builtIn = [0, 1].map((id) => ({ id, description: `${id}`, show: true, order: id, original_order: id }))
const own = { id: 7, description: 'Lavado', show: false, order: 2 }

test('a new status takes the next free id, and that of one just removed', () => {
  expect(newEntry([...builtIn, own])).toMatchObject({ id: 8, order: 3, show: true, description: '' })
  expect(newEntry([own, ...builtIn])).toMatchObject({ id: 8, order: 2 })
})

test('a stored status keeps its place and its question for an opinion, and nothing of the editing', () => {
  const edited = [{ ...own, open: true, before: 'x' }, { ...builtIn[0]!, sendSurvey: false }, builtIn[1]!]
  const now = [{ ...builtIn[0]!, sendSurvey: true }, builtIn[1]!, own]
  expect(storedForm(edited, now)).toEqual([
    { id: 7, description: 'Lavado', show: false, order: 0 },
    { ...builtIn[0], order: 1, sendSurvey: true },
    { ...builtIn[1], order: 2 },
  ])
})
