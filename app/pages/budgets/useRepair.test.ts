import { effectScope, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { choose } from '@/core/screen/questions'
import type { EditedRepair } from './repairs'
import { useRepair } from './useRepair'

vi.mock('@/core/screen/toasts')
vi.mock('@/core/screen/questions')

const edit = (repair: EditedRepair) => {
  const edited = ref(repair)
  const lines = effectScope().run(() => useRepair(edited, () => {}))!
  return { repair: edited, ...lines }
}

test('saving marks new parts for ordering, but never again one that is ordered, whatever it is sold for', async () => {
  const tags = [{ id: 'a', name: 'Ordenada', color: 'cornflowerblue', ordered: true }]
  const { repair, parts, closeLines } = edit({
    parts: [
      { id: 4, name: 'Bujía', price: 90, quantity: 4, subtotal: 360, tags, stockentryId: 8, toEdit: true },
      { id: 5, name: 'Cable', price: 50, quantity: 1, subtotal: 50, tags, stockentryId: 9, toEdit: true },
    ],
  })
  const [plug, cable] = repair.value.parts!
  parts.edit(plug!)
  plug!.price = 95
  parts.edit(cable!)
  Object.assign(cable!, { name: 'Bobina', partId: 7 })
  await parts.add()
  Object.assign(repair.value.parts![2]!, { name: 'Balatas', price: 600, subtotal: 600 })
  expect(await closeLines()).toBe(true)
  expect(repair.value.parts!.map((line) => line.tags!.map(({ name }) => name))).toEqual([
    ['Ordenada'],
    ['SERVICES_PARTS.NEED_ORDER'],
    ['SERVICES_PARTS.NEED_ORDER'],
  ])
  expect(repair.value.parts!.map(({ stockentryId }) => stockentryId)).toEqual([8, null, undefined])
  expect(repair.value.price).toBe(1010)
})

test.each([{ price: NaN }, { quantity: undefined }])(
  'a line with %o stops the save: the price would be lost, or a single unit taken from the stock',
  async (typed) => {
    const { repair, parts, closeLines } = edit({
      parts: [{ id: 4, name: 'Aceite', price: 90, quantity: 4, subtotal: 360, toEdit: true }],
    })
    const line = repair.value.parts![0]!
    parts.edit(line)
    Object.assign(line, typed)
    expect(await closeLines()).toBe(false)
    expect(parts.isOpen(line)).toBe(true)
  },
)

test('Escape gives an old line back as it was and takes a new one away', async () => {
  const { repair, parts } = edit({ parts: [{ name: 'Bujía', price: 90, quantity: 1, subtotal: 90 }] })
  const line = repair.value.parts![0]!
  parts.edit(line)
  Object.assign(line, { name: 'Cable', price: 10, subtotal: 10, brand: 'Norte' })
  await parts.add()
  parts.cancel(repair.value.parts![1]!)
  parts.cancel(line)
  expect(repair.value).toMatchObject({ parts: [{ name: 'Bujía', subtotal: 90 }], price: 90 })
  expect(line).not.toHaveProperty('brand')
})

test('a stored part is given back when asked, and nothing was ordered for its copy', async () => {
  const line = { id: 4, partId: 9, name: 'Bujía', price: 90, quantity: 1, subtotal: 90, toEdit: true }
  const ordered = { tags: [{ id: 'a', name: 'Ordenada', color: 'cornflowerblue' }], stockentryId: 8 }
  const { repair, parts, closeLines } = edit({ parts: [{ ...line, ...ordered }] })
  const plug = repair.value.parts![0]!
  parts.duplicate(plug)
  expect(await closeLines()).toBe(true)
  const { id: _, toEdit: __, ...copied } = line
  expect(repair.value.parts![1]).toEqual({ ...copied, tags: [expect.objectContaining({ color: 'salmon' })] })
  vi.mocked(choose).mockResolvedValueOnce('back')
  await parts.remove(plug)
  expect(plug).toMatchObject({ toDelete: true, returnToInventory: true })
})
