import { chromium, type Locator, type Page } from '@playwright/test'
import type { Customer } from '@api/models/customers'
import { startApplication } from '../application'
import { findBrowser, isRoot } from '../browser'
import { drag } from '../../tests/support/page'
import { Sandbox } from '../../tests/support/sandbox'
import { median } from './median'
import { search, watchFields } from './painted'

const ROUNDS = 3
const ORDERS = 5000
const CUSTOMERS = 3000
const PARTS = 10_000

/** Orders with all that belongs to them, customers with a vehicle each, and parts. */
async function grow(sandbox: Sandbox) {
  const many = (path: string, count: number, make: (place: number) => object) =>
    sandbox.write(
      path,
      Array.from({ length: count }, (_, place) => make(place)),
    )
  const names = ['María', 'José', 'Lucía', 'Pedro', 'Sofía']
  const customers = (await many('customers', CUSTOMERS, (place) => ({
    name: names[place % names.length],
    lastname: `Prueba ${place}`,
    cellphone: `(555)000-${String(place).padStart(4, '0')}`,
  }))) as Customer[]
  await many('vehicles', CUSTOMERS, (place) => ({
    customerId: customers[place]!.id,
    vehicleType: 1,
    brand: place % 2 ? 'Nissan' : 'Ford',
    subbrand: place % 2 ? 'Versa' : 'Fiesta',
    year: 2000 + (place % 20),
    plates: `PRB-${place}`,
  }))
  await many('parts', PARTS, (place) => ({ name: `Refacción ${place}`, stock: place % 30, cost: 10, price: 15 }))
  await sandbox.fill('owner', ORDERS)
}

const screens: Record<string, { path: string; first: (page: Page) => Locator; words: string }> = {
  orders: { path: 'services/list', first: (page) => page.locator('tbody td').first(), words: 'nissan versa' },
  board: { path: 'services/grid', first: (page) => page.getByRole('article').first(), words: 'nissan versa' },
  customers: { path: 'clients/list', first: (page) => page.locator('tbody td').first(), words: 'maría nissan' },
}

/** Waits until nothing has been answered for a second, and gives when the last answer came. */
async function quiet(page: Page) {
  let last = Date.now()
  const note = () => void (last = Date.now())
  page.on('requestfinished', note)
  while (Date.now() - last < 1000) await page.waitForTimeout(50)
  page.off('requestfinished', note)
  return last
}

/** On a phone a quarter as quick as this machine: until the first record shows, and for each letter of a search. */
async function useScreen(page: Page, { path, first, words }: (typeof screens)[string]) {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const start = Date.now()
  await page.evaluate((path) => (location.hash = `#/app/${path}`), path)
  await first(page).waitFor()
  const opened = Date.now() - start
  await quiet(page)
  return { opened, letters: await search(page, words) }
}

/** Delivers an order on the board: what that sends, and until all of it is answered. */
async function drop(page: Page) {
  const column = (title: string) => page.locator('.column').filter({ has: page.getByRole('heading', { name: title }) })
  await column('Terminado').filter({ hasNotText: '…' }).waitFor()
  let requests = 0
  page.on('request', (request) => (requests += Number(request.url().includes('/api/'))))
  const start = Date.now()
  await drag(page, column('Terminado').getByRole('article').first(), column('Entregado'))
  await page.getByRole('alert').filter({ hasText: '¡Listo!' }).waitFor()
  const ms = (await quiet(page)) - start
  return { requests, ms }
}

/** The screens that a workshop opens most, as in the demo and after ten years. */
export async function tenYears(dist: string) {
  const application = await startApplication(dist)
  const browser = await chromium.launch({ executablePath: findBrowser(), chromiumSandbox: !isRoot })
  const sandbox = new Sandbox(application.url)
  const open = async (viewport: { width: number; height: number }, path: string) => {
    const page = await browser.newPage({ viewport })
    await page.addInitScript(watchFields)
    await sandbox.login(page, 'owner')
    await page.goto(`${application.url}#/app/${path}`)
    await page.waitForLoadState('networkidle')
    return page
  }

  const rows: object[] = []
  for (const workshop of ['demo', 'ten years']) {
    await sandbox.reset()
    if (workshop !== 'demo') await grow(sandbox)
    for (const [screen, use] of Object.entries(screens)) {
      const rounds: Awaited<ReturnType<typeof useScreen>>[] = []
      for (let round = 0; round < ROUNDS; round++) {
        const page = await open({ width: 390, height: 844 }, 'videos')
        rounds.push(await useScreen(page, use))
        await page.close()
      }
      const letters = rounds.flatMap(({ letters }) => letters)
      rows.push({
        workshop,
        screen,
        'first record ms': median(rounds.map(({ opened }) => opened)),
        'letter ms': median(letters),
        'slowest letter ms': median(rounds.map(({ letters }) => Math.max(...letters))),
      })
    }
    const page = await open({ width: 1440, height: 900 }, 'services/grid')
    const { requests, ms } = await drop(page)
    rows.push({ workshop, screen: 'one drop on the board', requests, 'all answered ms': ms })
    await page.close()
  }
  await browser.close()
  await application.stop()
  return rows
}
