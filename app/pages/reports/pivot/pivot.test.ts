import { expect, test } from 'vitest'
import type { CommissionRow } from '@api/models/platform'
import { groupBy, largest, layoutOf, leaves, measured, viewOf, type Measure } from './pivot'

const row = (Company: string, Class: string, Price: number) =>
  ({ Company, Class, Price, Service: 'OT-1' }) as CommissionRow
const rows = [row('Norte', 'Refacción', 100), row('Norte', 'Mano de obra', 50), row('Centro', 'Refacción', 30)]
const price: Measure = { field: 'Price', how: 'sum' }

test('groups add up to the whole, in rows and in columns', () => {
  const groups = groupBy(rows, ['Company', 'Class'])
  expect(groups.map(({ path, records }) => [path[0], measured(records, price)])).toEqual([
    ['Centro', 30],
    ['Norte', 150],
  ])
  expect(leaves(groups).map(({ path }) => path.join(' '))).toEqual([
    'Centro Refacción',
    'Norte Mano de obra',
    'Norte Refacción',
  ])
  const [labour, parts] = groupBy(rows, ['Class']).map(({ records }) => new Set(records))
  const inColumn = (place: number, column?: Set<CommissionRow>) => measured(groups[place]!.records, price, column)
  expect([inColumn(0, labour), inColumn(0, parts), inColumn(1, labour), inColumn(1, parts)]).toEqual([
    undefined,
    30,
    50,
    100,
  ])
  expect(largest(groups, price, 'x', 1).map(({ path, records }) => [path[0], records.length])).toEqual([['x', 3]])
})

test('a layout keeps what this table does not know, and counts texts that it was told to add', () => {
  const stored = {
    rows: [{ uniqueName: 'Company' }, { uniqueName: 'Unknown' }],
    columns: [{ uniqueName: 'Measures' }],
    measures: [{ uniqueName: 'Service', aggregation: 'sum' }],
    expands: { expandAll: true },
  }
  const view = viewOf(stored)
  expect(view).toEqual({ rows: ['Company'], columns: [], measures: [{ field: 'Service', how: 'count' }] })
  expect(layoutOf(view, stored)).toMatchObject({ expands: { expandAll: true }, columns: [{ uniqueName: 'Measures' }] })
  expect(viewOf({})).toEqual({ rows: [], columns: [], measures: [] })
})
