import type { LabourLine, PartLine } from '@api/models/services'
import type { Column } from '@/components/tables/RecordTable.vue'
import { convertToNumber, currency } from '@/rules/money'
import { creditOf } from './credit'

type Labour = LabourLine & { name?: string }

const amounts = <L extends PartLine | LabourLine>(phone: boolean): Column<L>[] => [
  {
    title: 'Common.QTY',
    // On a card nothing says what a number means.
    text: ({ price, quantity }) => (phone ? `${currency(price)} × ${quantity}` : quantity),
    sort: ({ quantity }) => convertToNumber(quantity),
    right: !phone,
    card: true,
  },
  {
    title: 'Common.PRICE',
    text: ({ price }) => currency(price),
    sort: ({ price }) => convertToNumber(price),
    right: true,
  },
  { title: 'Common.TOTAL', text: (line) => currency(creditOf(line)), sort: creditOf, right: true, card: true },
]

/** Parts: an order describes them, a memo names them. */
export const partColumns = (phone: boolean, ofOrder = false): Column<PartLine>[] => [
  { title: 'SKU', text: ({ sku }) => sku },
  {
    title: ofOrder ? 'Common.DESCRIPTION' : 'Common.NAME',
    text: ({ name, description }) => (ofOrder ? description || name : name || description),
    wide: true,
    card: true,
  },
  ...amounts<PartLine>(phone),
]
/** A typed line has a name, one of an order a description. */
export const labourColumns = (phone: boolean, ofOrder = false): Column<Labour>[] => [
  {
    title: ofOrder ? 'Common.DESCRIPTION' : 'Common.NAME',
    text: ({ name, description }) => name || description,
    wide: true,
    card: true,
  },
  ...amounts<Labour>(phone),
]
