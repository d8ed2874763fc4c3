import { readFile } from 'node:fs/promises'
import { strFromU8, unzipSync } from 'fflate'
import type { Page } from '@playwright/test'

/** Saves what a screen exports, and reads it: the name of its sheet, and the cells of each line by column. */
export async function savedWorkbook(page: Page) {
  const download = page.waitForEvent('download')
  await page.getByText('Exportar a excel').click()
  const files = unzipSync(await readFile(await (await download).path()))
  const read = (name: string) => strFromU8(files[`xl/${name}.xml`]!)
  const texts = [...read('sharedStrings').matchAll(/<t[^>]*>([^<]*)<\/t>/g)].map(([, text]) => text!)
  const lines = read('worksheets/sheet1').split('<row ').slice(1)
  const rows = lines.map((line) =>
    Object.fromEntries(
      [...line.matchAll(/r="([A-Z]+)\d+"([^>]*)><v>([\d.]+)/g)].map(([, column, kind, value]) => [
        column!,
        kind!.includes('t="s"') ? texts[Number(value)]! : Number(value),
      ]),
    ),
  )
  return { sheet: /<sheet [^>]*name="([^"]*)"/.exec(read('workbook'))?.[1], rows }
}
