import type { Service } from '@api/models/services'
import { convertToNumber, currency, net, vatIn, type Charges } from './money'

type Priced = Charges & { price: number }

function discountOf({ discount }: Priced) {
  const rate = convertToNumber(discount?.rate)
  return rate > 0 ? [{ title: 'Common.DISCOUNT', text: `${rate}%` }] : []
}

/** The sums under a quote's lines. */
export function quoteSums(order: Priced) {
  const discount = discountOf(order)
  const vat = vatIn(order.price, order)
  return [
    // Nothing is known of a quote that was given away.
    { title: 'PRINT.NET_TOTAL', text: currency(net(order.price, order)) },
    ...discount,
    ...(discount.length ? [{ title: 'NEW_SALES.SUBTOTAL', text: currency(order.price - vat) }] : []),
    ...(order.hasIVA ? [{ title: 'Common.VAT', text: currency(vat) }] : []),
    { title: 'Common.TOTAL', text: currency(order.price), strong: true },
  ]
}

/** The sums under the lines of an order or sale. */
export const orderSums = (order: Priced) => [
  // The lines show their full prices.
  ...discountOf(order),
  ...(order.hasIVA
    ? [
        { title: 'NEW_SALES.SUBTOTAL', text: currency(order.price - vatIn(order.price, order)) },
        { title: 'IVA', text: currency(vatIn(order.price, order)) },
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
