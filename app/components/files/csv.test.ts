import { expect, test } from 'vitest'
import { readCsv } from './csv'

const columns = ['name', 'cost']
const utf8 = (text: string) => new TextEncoder().encode(text).buffer
const windows = (text: string) => Uint8Array.from(text, (sign) => sign.charCodeAt(0)).buffer

test('a file is read however a spreadsheet program has saved it, and whether its first line names the columns', () => {
  const cases: [bytes: ArrayBuffer, text: string, isNamed?: boolean][] = [
    [utf8('\uFEFFname,cost\r\n"Muñoz, Ana",12.5\r\n'), 'name,cost\r\n"Muñoz, Ana",12.5\r\n'],
    [windows('name,cost\nMuñoz,12.5\n'), 'name,cost\nMuñoz,12.5\n'],
    [
      windows('Name;"Cost";\r\nMuñoz, Ana;1.212,50\r\n"3/4""; corta";7;\r\n'),
      'Name,"Cost",\r\n"Muñoz, Ana",1212.50\r\n"3/4""; corta",7,\r\n',
    ],
    [utf8('cost,name\n1,Ana\n'), 'cost,name\n1,Ana\n', false],
    [utf8('Ana;12\n'), 'Ana,12\n', false],
    [utf8(''), '', false],
  ]
  for (const [bytes, text, isNamed = true] of cases) expect(readCsv(bytes, columns)).toEqual({ text, isNamed })
})
