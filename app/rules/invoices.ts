import type { PaymentSupplement, Spayment } from '@api/models/finance'
import type { Service } from '@api/models/services'
import { cents } from './money'

export const isIssued = ({ sat }: Pick<Service, 'sat'>) => !!sat?.uuid && !sat.cancelled

/** What the number field of an invoice begins with: a provider with folios of its own takes the number alone. */
export function firstFolio(number: string | undefined, hasFolios: boolean): string | number | undefined {
  if (!number || !hasFolios) return number
  const folio = Number(number.split('-').at(-1))
  return Number.isFinite(folio) ? folio : undefined
}

/** By the code of the payment; the customer's balance counts as cash. */
const forms: Record<number, string> = { 0: '01', 1: '02', 2: '04', 3: '03' }

/** Complements follow the order of the payments: each needs the one before. */
export const isNext = (payments: Spayment[], place: number) =>
  place === 0 || !!(payments[place - 1]?.installment && payments[place - 1]?.supplement_uuid)

type Invoiced = Pick<Service, 'price' | 'sat_uuid' | 'customer'>

/** What the provider needs for the complement of one payment among all, the oldest first. */
export function complementOf(
  { price, sat_uuid, customer }: Invoiced,
  payments: Spayment[],
  place: number,
): PaymentSupplement {
  const { paymentMethod, createdAt, amount } = payments[place]!
  const complemented = payments.slice(0, place).filter((payment) => payment.supplement_uuid)
  const paid = complemented.reduce((total, payment) => total + payment.amount, 0)
  return {
    type: 'P',
    customer: { legal_name: customer?.razonSocial, email: customer?.email, tax_id: customer?.rfc },
    payments: [
      {
        payment_form: forms[Number(paymentMethod)] ?? '01',
        date: createdAt,
        related: [
          {
            uuid: sat_uuid!,
            installment: Math.max(0, ...payments.map(({ installment }) => installment ?? 0)) + 1,
            last_balance: cents(price - paid),
            amount,
            currency: 'MXN',
          },
        ],
      },
    ],
  }
}
