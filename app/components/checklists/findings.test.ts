import { expect, test } from 'vitest'
import { CHECKUP_VALUES } from '@/tables/inspectionChecklist'
import { answerAll, countAnswers } from './findings'

const scanner = CHECKUP_VALUES.find(({ head }) => head === 'DIAGNOSTIC.SCANNER')!.children
const brakes = CHECKUP_VALUES.find(({ head }) => head === 'DIAGNOSTIC.BRAKES')!.children

test('a section all bad takes the last answer of each item, be it of two or of three', () => {
  expect(Object.values(answerAll(scanner, 'bad'))).toEqual([1, 1, 1, 1])
  expect(Object.values(answerAll(brakes, 'bad'))).toEqual([2, 2, 2, 2, 2, 2])
})

test('answers count by their colour, also those of items that the vehicle hides, but not texts', () => {
  const findings = { ...answerAll(brakes, 'good'), balatas_delanteras: 1, discos_delanteros: 2, baleros_maza: '0' }
  expect(countAnswers(brakes, findings)).toEqual({ positive: 3, warning: 1, negative: 1 })
  expect(countAnswers(scanner, answerAll(scanner, 'bad'))).toEqual({ positive: 0, warning: 0, negative: 4 })
})
