import { PAYMENT_PERIOD, SERVICE_STATUS, type Codes } from '@/tables/codes'
import { t } from './language'

/** The text of a code as read from a record, or nothing for an unknown one. */
export function label(table: Codes, code: number | string | null | undefined): string {
  const key = String(code)
  if (table === SERVICE_STATUS && key === '-1') return 'Cotización'
  const texts: Readonly<Record<string, string>> = table
  return t(texts[key] ?? (table === PAYMENT_PERIOD ? 'Common.ANY_M' : ''))
}

/** An order's answer: null is open, a missing one counts as refused. */
export function authorizedToStr(authorized: boolean | null | undefined): string {
  if (authorized === null) return t('SERVICES_LIST.PENDING_AUTHORIZATIONS')
  return t(authorized ? 'ServiceStatus.AUTHORIZED' : 'ServiceStatus.NOT_AUTHORIZED')
}

export const trueFalse = (value: unknown) => t(value ? 'Common.YES' : 'Common.NO')
export const isActive = (value: unknown) => t(value ? 'Common.ACTIVE' : 'Common.INACTIVE')
export const servicePayed = (covered: unknown) => (covered ? 'Pagado' : 'Debe')

/** "Vence en 3" or, when the days left are negative, "Venció hace 3". The word for days follows it. */
export function dueText(days: number): string {
  if (days === 0) return '0'
  return `${t(days > 0 ? 'Header.EXPIRES_IN' : 'Header.EXPIRED')} ${Math.abs(days)}`
}
