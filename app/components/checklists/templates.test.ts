import { expect, test } from 'vitest'
import type { ReceptionTemplate } from '@api/models/services'
import { formOf, putTemplate, templateOf, type OwnItem } from './templates'

const own = (name: string, hashValue = name): OwnItem => ({
  hashValue,
  name,
  fine: 'Sí',
  damaged: 'Roto',
  missing: 'No',
  vehicleTypes: [1, 3],
})
const keys = (template?: ReceptionTemplate) => template?.options.map(({ hashValue }) => hashValue)

test('a checklist is stored as it was typed, the standard items first', () => {
  const form = { name: 'Taxis', standard: ['luces', 'radio'], own: [own('Taxímetro'), own('Tarjeta')] }
  const [saved] = putTemplate([], 'a', form)
  expect(keys(saved)).toEqual(['luces', 'radio', 'Taxímetro', 'Tarjeta'])
  expect(formOf(saved!)).toEqual(form)
})

test('a changed checklist keeps its place, its keys and what a colleague has added meanwhile', () => {
  const before = { name: 'Taxis', standard: ['luces', 'radio'], own: [own('Taxímetro'), own('Tarjeta')] }
  const theirs = { ...before, standard: ['luces', 'radio', 'tapetes'], own: [...before.own, own('Copete')] }
  const mine = { ...before, standard: ['luces'], own: [own('Tarjetón', 'Tarjeta'), own('Silla')] }
  const [other] = putTemplate([], 'b', before)
  const list = [templateOf(theirs, 'a'), other!]
  const saved = putTemplate(list, 'a', mine, before)
  expect(keys(saved[0])).toEqual(['luces', 'tapetes', 'Tarjeta', 'Silla', 'Copete'])
  expect(saved[0]!.options[2]!.label).toBe('Tarjetón')
  expect(saved[1]).toBe(other)
  // Once more, since the answer got lost.
  expect(putTemplate(saved, 'a', mine, before)).toEqual(saved)
})
