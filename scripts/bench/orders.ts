import { chromium } from '@playwright/test'
import { startApplication } from '../application'
import { findBrowser, isRoot } from '../browser'
import { Sandbox } from '../../tests/support/sandbox'
import { median } from './median'
import { search, watchFields } from './painted'

const ROUNDS = 3

/** Searches the orders of a busy workshop letter by letter, where they are listed and on the board. */
export async function orders(dist: string) {
  const application = await startApplication(dist)
  const browser = await chromium.launch({ executablePath: findBrowser(), chromiumSandbox: !isRoot })
  const sandbox = new Sandbox(application.url)
  const rows = []
  for (const [screen, count, order] of [
    ['list', 2000, 'row'],
    ['grid', 500, 'article'],
  ] as const) {
    await sandbox.reset()
    await sandbox.fill('owner', count)
    const letters: number[] = []
    const slowest: number[] = []
    for (let round = 0; round < ROUNDS; round++) {
      const page = await browser.newPage({ viewport: { width: 1440, height: 900 } })
      await page.addInitScript(watchFields)
      await sandbox.login(page, 'owner')
      await page.goto(`${application.url}#/app/services/${screen}`)
      await page.getByRole(order).nth(1).waitFor({ timeout: 60_000 })
      const times = await search(page, 'nissan versa')
      letters.push(...times)
      slowest.push(Math.max(...times))
      await page.close()
    }
    rows.push({ screen, orders: count, 'letter ms': median(letters), 'slowest letter ms': median(slowest) })
  }
  await browser.close()
  await application.stop()
  return rows
}
