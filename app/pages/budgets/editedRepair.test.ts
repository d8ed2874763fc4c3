import { expect, test } from 'vitest'
import type { PartLine, Repair } from '@api/models/services'
import { mergeRepair, prepare } from './editedRepair'

const line = (name: string, price: number, id?: number): PartLine => ({ id, name, price, quantity: 1, subtotal: price })
const pads = line('Balatas', 600)
const discs = line('Discos', 900)
const stored = (parts: PartLine[], fields: Partial<Repair> = {}): Repair => ({
  id: 1,
  name: 'Frenos',
  images: ['a'],
  masters: [],
  ...fields,
  parts,
  price: parts.reduce((sum, { price }) => sum + price!, 0),
})

const cheaper = line('Discos', 800)
const fluid = line('Líquido', 100)
const bolts = line('Tornillos', 50)
test.each([
  ['each changed another line', [pads, cheaper], [{ ...pads, quantity: 2, subtotal: 1200 }, discs], 2000],
  ['each added a line', [pads, discs, fluid], [pads, discs, bolts], 1650],
  ['one took out what the other left', [pads], [pads, discs, bolts], 650],
  ['one changed what the other took out', [pads, cheaper], [pads], 1400],
  ['an earlier save has arrived', [cheaper, fluid], [cheaper, fluid], 900],
])('two people edited one repair: %s', (_, mine, theirs, price) => {
  const was = prepare(stored([pads, discs]))
  const now = stored(theirs, { name: 'Frenos delanteros', images: ['a', 'c'] })
  const merged = mergeRepair(was, { ...was, parts: mine, images: ['a', 'b'], description: 'Urgente' }, now)
  expect(merged).toMatchObject({ name: 'Frenos delanteros', description: 'Urgente', price, images: ['a', 'c', 'b'] })
  expect(merged.parts!.reduce((sum, { subtotal }) => sum + subtotal!, 0)).toBe(price)
})

test('lines that are records keep their ids, and a deleted repair takes along what a colleague added', () => {
  const records = [line('Balatas', 600, 5), line('Discos', 900, 6)]
  const was = prepare({ ...stored([]), packageParts: records })
  const now = { ...stored([]), packageParts: [...records, line('Líquido', 100, 7)] }
  const [own, ...others] = was.parts!
  const changed = mergeRepair(was, { ...was, parts: [{ ...own!, toDelete: true }, ...others, fluid] }, now)
  expect(changed.parts!.map(({ id, toDelete }) => [id, toDelete])).toEqual([
    [5, true],
    [6, undefined],
    [7, undefined],
  ])
  const gone = { ...was, toDelete: true, parts: was.parts!.map((part) => ({ ...part, returnToInventory: true })) }
  expect(mergeRepair(was, gone, now).parts!.map((part) => part.returnToInventory)).toEqual([true, true, true])
})
