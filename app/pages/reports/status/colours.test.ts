import { expect, test } from 'vitest'
import { coloursOf } from './colours'

test.each([
  ['Proceso', '#16a085', 'white'],
  ['EN ESPERA, FALTA DE REFACCIONES', '#fcff55', '#333'],
  ['Cotización: falta técnico', '#ec3423', 'white'],
  ['Lavado', undefined, '#333'],
  ['', undefined, undefined],
])('"%s" is painted %s with %s text', (status, color, fontColor) =>
  expect(coloursOf(status)).toEqual(status ? { color, fontColor } : {}),
)
