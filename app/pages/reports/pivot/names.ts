import { t } from '@/core/text/language'
import { currency } from '@/rules/money'
import { FIELDS, type Field } from '../commissions'
import { kindOf, type Measure } from './pivot'

export const nameOf = (field: Field) => t(FIELDS.find(({ name }) => name === field)!.title)
export const measureName = ({ field, how }: Measure) => t(`App.Reports.${how.toUpperCase()}`, { field: nameOf(field) })
export const groupName = (path: string[]) => path.at(-1) || t('App.Reports.EMPTY')

export function amountOf(value: number | undefined, { field, how }: Measure): string {
  if (value === undefined) return ''
  if (kindOf(field) === 'money' && how !== 'count') return currency(value)
  return value.toLocaleString('es-MX', { maximumFractionDigits: 2 })
}
