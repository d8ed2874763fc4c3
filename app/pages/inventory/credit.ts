import { t } from '@/core/text/language'
import { CREDIT_DAYS } from '@/tables/codes'

/** Payable once the goods have arrived. */
export const ON_DELIVERY = -1
/** The days until a purchase is to be paid, as a choice shows them. */
export const creditText = (days: number | null | undefined) =>
  days === ON_DELIVERY ? t('Providers.PAY_ON_DELIVERY') : String(days ?? '')
export const creditChoices = () => CREDIT_DAYS.map((value) => ({ value, label: creditText(value) }))
