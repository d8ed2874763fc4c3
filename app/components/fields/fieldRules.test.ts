import { expect, test, vi } from 'vitest'
import { isEmail, keeps, minLength, number, postalCode, required, sameAs } from './fieldRules'

vi.mock('@/core/text/language', () => ({ t: (key: string) => key }))

test.each([
  ['rosa@taller.example', true],
  ['rosa.m+1@correo.taller.example', true],
  ['"rosa m"@taller.example', true],
  ['rosa@[10.0.0.1]', true],
  ['rosa', false],
  ['rosa@taller', false],
  ['rosa m@taller.example', false],
  ['.rosa@taller.example', false],
])('%s is an e-mail address: %s', (text, expected) => expect(isEmail(text)).toBe(expected))

test.each([
  ['06700', true],
  ['06700-1234', true],
  ['0670', false],
  ['067001', false],
  ['06700-12', false],
])('%s is a postal code: %s', (text, expected) => expect(postalCode(text) === true).toBe(expected))

test('an empty field breaks no rule but the required one', () => {
  expect([undefined, null, '', '  '].map((value) => required(value))).toEqual(Array(4).fill('Validations.REQUIRED'))
  expect([number(''), minLength(6)(undefined), postalCode(null)]).toEqual([true, true, true])
  expect(required(0)).toBe(true)
})

test('a record keeps its rules when every field does', () => {
  const rules = (password: string) => ({ password: [required, minLength(6)], again: [required, sameAs(password)] })
  expect(keeps({ password: 'secret', again: 'secret' }, rules('secret'))).toBe(true)
  expect(keeps({ password: 'secret', again: 'secreT' }, rules('secret'))).toBe(false)
  expect(keeps({ password: 'short', again: 'short' }, rules('short'))).toBe(false)
})
