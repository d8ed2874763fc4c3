import type { Service } from '@api/models/services'
import { convertToNumber, currency } from './money'

type Priced = Pick<Service, 'price'> & Partial<Pick<Service, 'hasIVA' | 'ivaRATE' | 'discount'>>

const beforeVat = ({ price, hasIVA, ivaRATE }: Priced) =>
  hasIVA ? price / (1 + convertToNumber(ivaRATE) / 100) : price

/** What the repairs of a quote come to before discount and VAT. Nothing is known of one that was given away. */
export function netAmount(order: Priced): number {
  const rate = convertToNumber(order.discount?.rate)
  return beforeVat(order) / (1 - rate / 100)
}

/** The sums under a quote's lines. */
export function quoteSums(order: Priced) {
  const rate = convertToNumber(order.discount?.rate)
  const net = netAmount(order)
  return [
    { title: 'PRINT.NET_TOTAL', text: Number.isFinite(net) ? currency(net) : '' },
    ...(rate > 0
      ? [
          { title: 'Common.DISCOUNT', text: `${rate}%` },
          { title: 'NEW_SALES.SUBTOTAL', text: currency(beforeVat(order)) },
        ]
      : []),
    ...(order.hasIVA ? [{ title: 'Common.VAT', text: currency(order.price - beforeVat(order)) }] : []),
    { title: 'Common.TOTAL', text: currency(order.price), strong: true },
  ]
}

/** The sums under the lines of an order or sale. */
export const orderSums = (order: Priced) => [
  ...(order.hasIVA
    ? [
        { title: 'NEW_SALES.SUBTOTAL', text: currency(beforeVat(order)) },
        { title: 'IVA', text: currency(order.price - beforeVat(order)) },
      ]
    : []),
  { title: 'Common.TOTAL', text: currency(order.price), strong: true },
]

/** The advance payment that a quote asks for: an amount, or a part of its price. */
export const advanceText = ({
  advancePaymentType,
  inAdvancePayment,
}: Pick<Service, 'advancePaymentType' | 'inAdvancePayment'>) =>
  Number(advancePaymentType) === 1 ? `${inAdvancePayment ?? ''}%` : inAdvancePayment ? currency(inAdvancePayment) : ''
