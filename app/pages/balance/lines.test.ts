import { expect, test } from 'vitest'
import type { PayableLine, ReceivableLine } from '@api/models/platform'
import { documentOf, dueStatus } from './lines'

const line = (fields: Partial<ReceivableLine>) => fields as ReceivableLine

test('a debt that is paid is covered, whatever its dates; others say how far their last day is', () => {
  const cases: [covered: boolean, expired: boolean, diffDays: number, tone?: string][] = [
    [true, true, 12, 'good'],
    [true, false, 0, 'good'],
    [false, false, 3, 'plain'],
    [false, true, 3, 'bad'],
    [false, false, 0, 'busy'],
    [false, true, 0],
  ]
  for (const [covered, expired, diffDays, tone] of cases)
    expect(dueStatus(line({ covered, expired, diffDays }))?.tone).toBe(tone)
})

test('each debt leads to its document', () => {
  const names = [
    line({ serviceType: 'Common.SERVICE', serviceId: 7 }),
    line({ serviceType: 'Common.SALE', serviceId: 7 }),
    { type: 'Credit Memo', invoiceId: 7 } as PayableLine,
    { type: 'Common.INVOICE', invoiceId: 7 } as PayableLine,
  ].map(documentOf)
  expect(names.map(({ name }) => name)).toEqual([
    'services.show',
    'sales.show',
    'credit-memos.details',
    'inventory.invoices.show',
  ])
  expect(new Set(names.map(({ params }) => params.id))).toEqual(new Set([7]))
})
