import { exportFile } from 'quasar'
import { expect, test, vi } from 'vitest'
import { exportCsv } from './exports'

vi.mock('quasar', () => ({ exportFile: vi.fn() }))

test('quotes every field, and leaves no spreadsheet a formula to run', () => {
  const text = (value: unknown) => String(value)
  exportCsv('clientes.csv', [{ title: 'Cliente', text }], ['Peña "El Rayo", S.A.', '=1+1', '@a', '+52 55', '-12.50'])
  const [name, saved] = vi.mocked(exportFile).mock.lastCall!
  expect(name).toBe('clientes.csv')
  expect(saved).toBe(
    ['"Cliente"', '"Peña ""El Rayo"", S.A."', `"'=1+1"`, `"'@a"`, `"'+52 55"`, '"-12.50"'].join('\r\n'),
  )
})
