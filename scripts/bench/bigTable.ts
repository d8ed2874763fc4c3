import { join } from 'node:path'
import { chromium } from '@playwright/test'
import { build, preview } from 'vite'
import { findBrowser, isRoot } from '../browser'
import { root } from '../sandbox'
import { median } from './median'
import { search, timed, watchFields } from './painted'

const ROUNDS = 5
const ROWS = 2000

/** Shows 2,000 records on one page and searches them, letter by letter. */
export async function bigTable(dist: string) {
  const outDir = join(dist, 'pages')
  await build({ root, mode: 'test', logLevel: 'warn', build: { outDir, emptyOutDir: true } })
  const server = await preview({ root, logLevel: 'warn', build: { outDir }, preview: { port: 0 } })
  const browser = await chromium.launch({ executablePath: findBrowser(), chromiumSandbox: !isRoot })

  const opened: number[] = []
  const letters: number[] = []
  const slowest: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 } })
    await page.addInitScript(watchFields)
    await page.goto(`${server.resolvedUrls!.local[0]}tests/pages/?Table`)
    opened.push(await timed(page, () => page.getByLabel('por página').selectOption(String(ROWS))))

    const times = await search(page, 'maría ford')
    letters.push(...times)
    slowest.push(Math.max(...times))
    await page.close()
  }
  await browser.close()
  await server.close()
  return [{ 'page ms': median(opened), 'letter ms': median(letters), 'slowest letter ms': median(slowest) }]
}
