import { fileURLToPath } from 'node:url'
import { chromium, type Page } from '@playwright/test'
import { findBrowser, isRoot } from '../browser'
import { median } from './median'
import { serve } from './server'

const ROUNDS = 7
/** A slow phone on a slow network. */
const SLOWER = { rate: 4 }
const NETWORK = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 200_000 }

declare global {
  interface Window {
    usableAt?: number
  }
}

async function visit(page: Page, url: string) {
  await page.goto(url, { waitUntil: 'commit' })
  await page.waitForFunction(() => window.usableAt)
  return page.evaluate(() => {
    const usable = window.usableAt!
    const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    const code = files.filter(({ name, responseEnd }) => /\.(js|css)$/.test(name) && responseEnd <= usable)
    return {
      usable,
      requests: 1 + files.filter(({ startTime }) => startTime <= usable).length,
      code: code.reduce((sum, { transferSize }) => sum + transferSize, 0) / 1000,
    }
  })
}

/** "cold" is the first visit of a browser, "warm" its second; what was loaded counts up to the usable field. */
export async function firstScreen(dist: string) {
  const { url, trust, stop } = await serve(dist)
  const browser = await chromium.launch({ executablePath: findBrowser(), chromiumSandbox: !isRoot, args: [trust] })
  const rounds = []
  for (let round = 0; round <= ROUNDS; round++) {
    const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
    const page = await context.newPage()
    await page.addInitScript({ path: fileURLToPath(new URL('watchField.js', import.meta.url)) })
    const devtools = await context.newCDPSession(page)
    await devtools.send('Emulation.setCPUThrottlingRate', SLOWER)
    await devtools.send('Network.emulateNetworkConditions', NETWORK)
    const cold = await visit(page, url)
    await page.goto('about:blank')
    const warm = await visit(page, url)
    await context.close()
    // The first round fills the server's compressed copies.
    if (round) rounds.push({ cold, warm })
  }
  await browser.close()
  stop()
  return [
    {
      'JS+CSS kB': median(rounds.map(({ cold }) => cold.code)),
      requests: median(rounds.map(({ cold }) => cold.requests)),
      'cold ms': median(rounds.map(({ cold }) => cold.usable)),
      'warm ms': median(rounds.map(({ warm }) => warm.usable)),
    },
  ]
}
