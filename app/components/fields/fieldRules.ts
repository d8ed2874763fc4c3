import { t } from '@/core/text/language'

/** True, or the text that tells what is wrong. The fields take lists of them as `rules` and show the first failure. */
export type FieldRule = (value: unknown) => true | string

const text = (value: unknown) => String(value ?? '').trim()

/** An empty field breaks no rule but `required`. */
const rule =
  (holds: (value: string) => boolean, message: string): FieldRule =>
  (value) =>
    text(value) === '' || holds(String(value)) || t(message)

const address =
  /^([^<>()[\]\\.,;:\s@"]+(\.[^<>()[\]\\.,;:\s@"]+)*|".+")@(\[\d{1,3}(\.\d{1,3}){3}\]|([a-z\d-]+\.)+[a-z]{2,})$/i
export const isEmail = (value: string) => address.test(value)

export const required: FieldRule = (value) => text(value) !== '' || t('Validations.REQUIRED')
export const minLength = (length: number) => rule((value) => value.length >= length, 'Validations.TOOSHORT')
export const maxLength = (length: number) => rule((value) => value.length <= length, 'Validations.TOOLONG')
export const email = rule(isEmail, 'Validations.VALIDEMAIL')
export const number = rule((value) => Number.isFinite(Number(value)), 'Este campo necesita ser un número válido')
export const pattern = (form: RegExp) => rule((value) => form.test(value), 'El campo tiene mal formato')
export const min = (limit: number) => rule((value) => Number(value) >= limit, 'El valor es muy bajo')
export const max = (limit: number) => rule((value) => Number(value) <= limit, 'El valor es muy alto')
/** For a field that repeats another. Its `rules` change with the other one: set `reactive-rules` on it. */
export const sameAs = (other: unknown): FieldRule => rule((value) => value === other, 'Los valores no coinciden')

/** Five digits, alone or followed by a hyphen and four more. */
export const postalCode = pattern(/^\d{5}(-\d{4})?$/)

/** The name of a field, with an asterisk if it is required. */
export const marked = (label: string, rules: FieldRule[]) => (rules.includes(required) ? `${label} *` : label)

/** Whether a record keeps the rules of all its fields. */
export const keeps = <T extends object>(record: T, rules: { [K in keyof T]?: FieldRule[] }) =>
  (Object.keys(rules) as (keyof T)[]).every((field) => rules[field]!.every((rule) => rule(record[field]) === true))
