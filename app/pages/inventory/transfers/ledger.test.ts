import { expect, test } from 'vitest'
import type { Kardex, TransferItems } from '@api/models/inventory'
import { unmoved } from './ledger'

const line = (id: number, quantity: number, sku?: string) => ({ id, partId: id, quantity, sku, name: `Part ${id}` })
const lines = [line(1, 2, 'OIL'), line(2, 2), line(3, 4, 'BELT'), line(4, 1, 'OIL')] as TransferItems[]

test.each<[string, Partial<Kardex>[], number[]]>([
  ['nothing has moved', [], [1, 2, 3, 4]],
  ['the sender takes out its own parts', [{ partId: 3, quantity: 4 }], [1, 2, 4]],
  [
    'the receiver takes in parts of the same SKU',
    [{ partId: 91, quantity: 1, part: { sku: 'OIL' } as never }],
    [1, 2, 3],
  ],
  ['or, without one, of the same name', [{ partId: 92, quantity: 2, part: { name: 'Part 2' } as never }], [1, 3, 4]],
  ['each movement stands for one line', lines.map(({ partId, quantity }) => ({ partId, quantity })), []],
])('%s', (_, movements, rest) => {
  expect(unmoved(lines, movements as Kardex[]).map(({ id }) => id)).toEqual(rest)
})
