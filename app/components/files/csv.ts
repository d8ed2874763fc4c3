import { fold } from '@/components/tables/words'

/** The text of a file, in the encoding of today or of older spreadsheet programs. */
function textOf(bytes: ArrayBuffer): string {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return new TextDecoder('windows-1252').decode(bytes)
  }
}

/** Where the comma is for decimals, semicolons stand between the fields. */
function withCommas(text: string): string {
  const field = (piece: string) => {
    if (/^\s*-?[\d.]*,\d+\s*$/.test(piece)) return piece.replaceAll('.', '').replace(',', '.')
    return piece.includes(',') ? `"${piece}"` : piece
  }
  return text.replace(/"(?:[^"]|"")*"|[^;"\r\n]+|;/g, (piece) => {
    if (piece === ';') return ','
    return piece.startsWith('"') ? piece : field(piece)
  })
}

/** A file of records the way the server reads it, and whether its first line names these columns. */
export function readCsv(bytes: ArrayBuffer, columns: string[]) {
  const text = textOf(bytes)
  const [heading = ''] = text.split(/\r?\n|\r/, 1)
  const isSemicolon = heading.includes(';') && !heading.includes(',')
  const named = heading.split(isSemicolon ? ';' : ',').map((name) => fold(name.replaceAll('"', '')).trim())
  // Columns that were used once may be left over at the end.
  while (named.at(-1) === '') named.pop()
  return { text: isSemicolon ? withCommas(text) : text, isNamed: named.join() === columns.map(fold).join() }
}
