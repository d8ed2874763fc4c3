// Draws the pictures from source/ again: node --import tsx assets/images/render.mjs
import { copyFileSync, readdirSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { chromium } from '@playwright/test'
import { findBrowser, isRoot } from '../../scripts/browser.ts'

const images = fileURLToPath(new URL('.', import.meta.url))
const browser = await chromium.launch({ executablePath: findBrowser(), chromiumSandbox: !isRoot })
const page = await browser.newPage({ viewport: { width: 1280, height: 720 } })

for (const file of readdirSync(`${images}source`, { recursive: true }).filter((name) => name.endsWith('.svg'))) {
  const name = file.slice(0, -'.svg'.length)
  await page.setContent(`<style>body { margin: 0 }</style>${readFileSync(`${images}source/${file}`, 'utf8')}`)
  const drawing = page.locator('svg')
  if (name.startsWith('vehicle_views')) await drawing.screenshot({ path: `${images}${name}.jpg`, quality: 75 })
  else await drawing.screenshot({ path: `${images}${name}.png`, omitBackground: true })
}
await browser.close()

// A vehicle whose shape nobody has chosen yet is drawn as a sedan.
copyFileSync(`${images}vehicle_views/1.jpg`, `${images}car.views.jpg`)
