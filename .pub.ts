import { chromium } from '@playwright/test'
const { startApplication } = await import('./scripts/application.ts')
const { Sandbox } = await import('./tests/support/sandbox.ts')
process.env.TZ = 'America/Mexico_City'
const [out, ...routes] = process.argv.slice(2)
const app = await startApplication(process.env.DIST)
const sandbox = new Sandbox(app.url); await sandbox.reset()
const browser = await chromium.launch({ executablePath: '/usr/bin/chromium', chromiumSandbox: false })
for (const [width, height] of [[390, 844], [1440, 900]] as const) for (const entry of routes) {
  const page = await (await browser.newContext({ viewport: { width, height }, locale: 'es-MX' })).newPage()
  page.on('pageerror', (e) => console.log('pageerror', e.message)); page.on('console', (m) => m.type() === 'error' && console.log('console', m.text().slice(0, 300)))
  const [route, name, ...clicks] = entry.split('|')
  let r = route!
  for (const [, n] of r.matchAll(/\{(\w+)\}/g)) r = r.replace(`{${n}}`, (await sandbox.read<any>(`services/${sandbox.record(n!)}`)).filesPrefix)
  await page.goto(app.url + '#/' + r); await page.waitForTimeout(2500)
  for (const c of clicks) { try { await page.locator(c).first().click({ timeout: 4000 }) } catch { console.log('NOCLICK', c) } await page.waitForTimeout(900) }
  await page.screenshot({ path: `${out}/${name}-${width}.png`, fullPage: process.env.FULL === '1' })
  if (await page.evaluate(() => document.documentElement.scrollWidth > innerWidth)) console.log('SIDEWAYS', name, width)
}
await browser.close(); await app.stop(); process.exit(0)
