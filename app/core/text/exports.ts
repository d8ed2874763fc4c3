import { exportFile } from 'quasar'
import { t } from './language'

interface Column<T> {
  title: string
  text: (row: T) => string | number | boolean | null | undefined
}

/** Spreadsheets run what begins like a formula, whoever typed it; an apostrophe makes it a text. */
const harmless = (text: string) => (/^[=+\-@\t\r]/.test(text) && !/^-[\d.,]+$/.test(text) ? `'${text}` : text)
const field = (value: unknown) => `"${harmless(String(value ?? '')).replaceAll('"', '""')}"`

/** Saves rows as comma-separated text, each field quoted. */
export function exportCsv<T>(name: string, columns: Column<T>[], rows: T[]) {
  const table = [columns.map(({ title }) => t(title)), ...rows.map((row) => columns.map(({ text }) => text(row)))]
  // Without the mark at the start, spreadsheets take accents for other letters.
  exportFile(name, table.map((line) => line.map(field).join(',')).join('\r\n'), {
    mimeType: 'text/csv',
    byteOrderMark: '\uFEFF',
  })
}

/** Saves rows as a workbook of one sheet, whose numbers can be added up; 0 and false leave their cells empty. */
export async function exportXlsx<T>(sheet: string, columns: Column<T>[], rows: T[]) {
  const { default: writeExcelFile } = await import('write-excel-file/browser')
  const cell = (value: unknown) =>
    typeof value === 'number' && value ? { value, type: Number } : { value: value ? String(value) : '', type: String }
  const lines = rows.map((row) => columns.map(({ text }) => cell(text(row))))
  const titles = columns.map(({ title }) => ({ ...cell(t(title)), fontWeight: 'bold' as const }))
  const name = sheet || 'Reporte'
  const table = [titles, ...lines]
  const widthOf = (place: number) => Math.max(...table.slice(0, 1000).map((line) => String(line[place]!.value).length))
  await writeExcelFile(table, {
    sheet: name,
    columns: titles.map((_, place) => ({ width: Math.min(widthOf(place) + 2, 60) })),
  }).toFile(`${name}.xlsx`)
}
