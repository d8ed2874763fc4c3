import { fileURLToPath } from 'node:url'
import { chromium, type Page } from '@playwright/test'
import { storageKey } from '@api/session'
import { findBrowser, isRoot } from '../browser'
import { startSandbox } from '../sandbox'
import { Sandbox } from '../../tests/support/sandbox'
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

/**
 * Until a visitor can log in, and until somebody logged in sees an order. "cold" is the first visit of a browser, "warm"
 * its second; what was loaded counts up to that moment.
 */
export async function firstScreen(dist: string) {
  const sandbox = await startSandbox()
  const { url, trust, stop } = await serve(dist, sandbox.url)
  const demo = new Sandbox(sandbox.url)
  await demo.reset()
  const { id, token } = demo.account('owner')
  const login = Object.entries({ currentUserId: String(id), accessTokenId: token, rememberMe: 'true' } as const)
  const localStorage = login.map(([name, value]) => ({ name: storageKey(name as 'rememberMe'), value }))
  const screens = {
    'login page': { address: url, localStorage: [] },
    'first order': { address: `${url}#/app/services/list`, localStorage },
  }

  const browser = await chromium.launch({ executablePath: findBrowser(), chromiumSandbox: !isRoot, args: [trust] })
  const rounds: { screen: string; cold: Visit; warm: Visit }[] = []
  for (let round = 0; round <= ROUNDS; round++)
    for (const [screen, { address, localStorage }] of Object.entries(screens)) {
      const storageState = { cookies: [], origins: [{ origin: new URL(url).origin, localStorage }] }
      const context = await browser.newContext({ viewport: { width: 390, height: 844 }, storageState })
      const page = await context.newPage()
      await page.addInitScript({ path: fileURLToPath(new URL('watchScreen.js', import.meta.url)) })
      const devtools = await context.newCDPSession(page)
      await devtools.send('Emulation.setCPUThrottlingRate', SLOWER)
      await devtools.send('Network.emulateNetworkConditions', NETWORK)
      const cold = await visit(page, address)
      await page.waitForLoadState('networkidle')
      await page.goto('about:blank')
      const warm = await visit(page, address)
      await context.close()
      // The first round fills the server's compressed copies.
      if (round) rounds.push({ screen, cold, warm })
    }
  await browser.close()
  stop()
  await sandbox.stop()
  return Object.keys(screens).map((screen) => {
    const of = (pick: (round: { cold: Visit; warm: Visit }) => number) =>
      median(rounds.filter((round) => round.screen === screen).map(pick))
    return {
      screen,
      'JS+CSS kB': of(({ cold }) => cold.code),
      requests: of(({ cold }) => cold.requests),
      'cold ms': of(({ cold }) => cold.usable),
      'warm ms': of(({ warm }) => warm.usable),
    }
  })
}
type Visit = Awaited<ReturnType<typeof visit>>
