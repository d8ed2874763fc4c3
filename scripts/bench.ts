import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'
import { bigTable } from './bench/bigTable'
import { customers } from './bench/customers'
import { firstScreen } from './bench/firstScreen'
import { tenYears } from './bench/tenYears'
import { root } from './sandbox'

/** Each measure takes a fresh production build and answers the rows of its table. */
const measures: Record<string, (dist: string) => Promise<object[]>> = {
  'From the first request to a usable login, on a slow phone': firstScreen,
  'A table of 2,000 rows on one page: opened, and searched letter by letter': bigTable,
  'A workshop as in the demo and after ten years, on a slow phone: opened, and searched letter by letter': tenYears,
  'The customers of a busy workshop, searched and filtered letter by letter': customers,
}

const dist = mkdtempSync(join(tmpdir(), 'tornavo-'))
process.once('exit', () => rmSync(dist, { recursive: true, force: true }))
await build({ root, logLevel: 'warn', build: { outDir: dist, emptyOutDir: true } })
for (const [title, measure] of Object.entries(measures)) {
  console.log(`\n${title}`)
  console.table(await measure(dist))
}
