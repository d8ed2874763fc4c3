import { chromium } from '@playwright/test'
import type { Customer } from '@api/models/customers'
import { startApplication } from '../application'
import { findBrowser, isRoot } from '../browser'
import { Sandbox } from '../../tests/support/sandbox'
import { median } from './median'
import { search, timed, watchFields } from './painted'

const ROUNDS = 3
const CUSTOMERS = 2000

/** Gives the workshop so many customers, each with a vehicle. */
async function fill(sandbox: Sandbox) {
  const names = ['María', 'José', 'Lucía', 'Pedro', 'Sofía']
  const people = Array.from({ length: CUSTOMERS }, (_, place) => ({
    name: names[place % names.length],
    lastname: `Prueba ${place}`,
    cellphone: `(555)000-${String(place).padStart(4, '0')}`,
  }))
  const made = (await sandbox.write('customers', people)) as Customer[]
  const vehicles = made.map(({ id: customerId }, place) => ({
    customerId,
    vehicleType: 1,
    year: 2000 + (place % 20),
    plates: `PRB-${place}`,
    ...(place % 2 ? { brand: 'Nissan', subbrand: 'Versa' } : { brand: 'Ford', subbrand: 'Fiesta' }),
  }))
  await sandbox.write('vehicles', vehicles)
}

/** Searches and filters the customers of a busy workshop, letter by letter. */
export async function customers(dist: string) {
  const application = await startApplication(dist)
  const browser = await chromium.launch({ executablePath: findBrowser(), chromiumSandbox: !isRoot })
  const sandbox = new Sandbox(application.url)
  await sandbox.reset()
  await fill(sandbox)
  const letters: number[] = []
  const slowest: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 } })
    await page.addInitScript(watchFields)
    await sandbox.login(page, 'owner')
    await page.goto(`${application.url}#/app/clients/list`)
    await page.getByRole('row').nth(1).waitFor({ timeout: 60_000 })
    const times = await search(page, 'maría nissan')
    await page.getByLabel('Buscar').fill('')
    await page.getByLabel('Filtrar por Cliente').focus()
    for (const letter of 'prueba 19') times.push(await timed(page, () => page.keyboard.type(letter)))
    letters.push(...times)
    slowest.push(Math.max(...times))
    await page.close()
  }
  await browser.close()
  await application.stop()
  return [{ customers: CUSTOMERS, 'letter ms': median(letters), 'slowest letter ms': median(slowest) }]
}
