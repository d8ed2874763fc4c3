import { join } from 'node:path'
import { chromium, type Page } from '@playwright/test'
import { build, preview } from 'vite'
import { findBrowser, isRoot } from '../browser'
import { root } from '../sandbox'
import { median } from './median'

const ROUNDS = 5
const ROWS = 2000

declare global {
  interface Window {
    painted: number[]
  }
}

/** Runs in the page before its own scripts: notes how long each change of a field takes until it is on the screen. */
function watchFields() {
  window.painted = []
  addEventListener(
    'input',
    ({ timeStamp }) =>
      requestAnimationFrame(() => setTimeout(() => window.painted.push(performance.now() - timeStamp))),
    true,
  )
}

/** Milliseconds until what was done in a field has been painted. */
async function timed(page: Page, act: () => Promise<unknown>) {
  const before = await page.evaluate(() => window.painted.length)
  await act()
  await page.waitForFunction((count) => window.painted.length > count, before)
  return page.evaluate(() => window.painted.at(-1)!)
}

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

    await page.getByLabel('Buscar').focus()
    const times: number[] = []
    for (const letter of 'maría ford') times.push(await timed(page, () => page.keyboard.type(letter)))
    letters.push(...times)
    slowest.push(Math.max(...times))
    await page.close()
  }
  await browser.close()
  await server.close()
  return [{ 'page ms': median(opened), 'letter ms': median(letters), 'slowest letter ms': median(slowest) }]
}
