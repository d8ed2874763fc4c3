import type { Zone } from '@api/models/accounts'
import type { Service } from '@api/models/services'
import { desktop, expect, hold, idle, loseAnswer, phone, test, told } from './support'

for (const viewport of [phone, desktop])
  test(`zones are made once, renamed and deleted, ${viewport.width} px wide`, async ({ page, sandbox }) => {
    const field = page.getByRole('textbox', { name: 'Nombre de la zona' })
    const save = page.getByRole('button', { name: 'Guardar' })
    const option = async (zone: string, name: string) => {
      await page.getByRole('row', { name: zone }).getByRole('button', { name: 'Opciones' }).click()
      await page.getByRole('menuitem', { name }).click()
    }
    await sandbox.login(page, 'owner')
    await page.setViewportSize(viewport)
    await page.goto('./#/app/zones/list')

    await page.getByRole('button', { name: 'Nueva' }).click()
    await expect(save).toBeDisabled()
    await expect(field).toBeFocused()
    await page.keyboard.type('Centro')
    await loseAnswer(page, '**/zones', () => page.keyboard.press('Enter'))
    await told(page, 'Error')
    await field.fill('Centro histórico')
    await page.keyboard.press('Enter')
    await told(page, 'Zona creada')
    const zones = await sandbox.read<Zone[]>('zones')
    expect(zones.filter(({ name }) => name.startsWith('Centro')).map(({ name }) => name)).toEqual(['Centro histórico'])

    await option('Centro histórico', 'Editar')
    await expect(field).toBeFocused()
    await page.keyboard.type('Oriente')
    await page.keyboard.press('Escape')
    await page.getByRole('button', { name: 'Seguir aquí' }).click()
    await save.click()
    await told(page, 'Zona actualizada')

    await option('Oriente', 'Eliminar')
    await page.getByRole('button', { name: 'Aceptar' }).click()
    await told(page, 'Zona eliminada')
    await expect(page.getByRole('row', { name: 'Oriente' })).toHaveCount(0)
  })

test('a press that begins while the last save ends is not lost', async ({ page, sandbox }) => {
  const save = page.getByRole('button', { name: 'Guardar' })
  await sandbox.login(page, 'owner')
  await page.goto('./#/app/zones/list')
  await page.getByRole('button', { name: 'Nueva' }).click()
  await page.getByRole('textbox', { name: 'Nombre de la zona' }).fill('Centro')
  await sandbox.next({ method: 'POST', path: '*zones', status: 500 })
  const release = await hold(page, /zones$/)
  await save.click()
  await expect(save.locator('.q-spinner')).toBeVisible()
  await page.mouse.down()
  release()
  await idle(save)
  await page.mouse.up()
  await told(page, 'Zona creada')
})

test('what was typed is asked for before any way out, and a list that cannot be read can be tried again', async ({
  page,
  sandbox,
}) => {
  await sandbox.login(page, 'owner')
  await page.goto(`./#/app/services/${sandbox.record('full')}/edit`)
  await expect(page.getByRole('button', { name: 'Guardar' })).toBeEnabled()
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await expect(page).toHaveURL(/dashboard/)
  await page.context().setOffline(true)
  const customers = page.getByRole('link', { name: 'Clientes y Vehículos' })
  await customers.click()
  await told(page, 'Error')
  await page.context().setOffline(false)
  await customers.click()
  await expect(page.getByRole('heading', { name: 'Clientes y Vehículos' })).toBeVisible()

  await sandbox.next({ method: 'GET', path: 'Companies/*/partbrands', status: 500 })
  await page.goto('./#/app/inventory/brands/list')
  await page.getByRole('button', { name: 'Reintentar' }).click()
  await expect(page.getByRole('row')).not.toHaveCount(0)

  await page.getByRole('button', { name: 'Nuevo' }).click()
  await expect(page.getByRole('textbox', { name: 'Nombre' })).toBeFocused()
  await page.keyboard.type('Balero')
  const question = page.getByRole('dialog', { name: '¿Salir sin guardar?' })
  const stay = async () => {
    await question.getByRole('button', { name: 'Seguir aquí' }).click()
    await expect(question).toHaveCount(0)
  }
  await page.goBack()
  await stay()
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await stay()
  await expect(page.getByRole('textbox', { name: 'Nombre' })).toHaveValue('Balero')
  await page.goBack()
  await question.getByRole('button', { name: 'Salir' }).click()
  await expect(page).toHaveURL(/brands\/list/)
  await page.goForward()
  await expect(page.getByRole('textbox', { name: 'Nombre' })).toHaveValue('')
})

test('a word without end widens no page of a phone', async ({ page, sandbox }) => {
  const word = 'Excelentísimo'.repeat(24)
  const id = sandbox.record('order2')
  const order = await sandbox.read<Service>(`services/${id}`, ['servicePackages'])
  await sandbox.write(`customers/${order.customerId}`, { name: word, notes: word })
  await sandbox.write(`vehicles/${order.vehicleId}`, { brand: word })
  await sandbox.write(`servicePackages/${order.servicePackages![0]!.id}`, { name: word })
  await sandbox.write(`parts/${sandbox.record('part')}`, { name: word, sku: word })
  await sandbox.write('notes', { text: word, serviceId: id, customerId: order.customerId })
  await sandbox.login(page, 'owner')
  await page.setViewportSize(phone)
  for (const screen of [
    `services/${id}/show?activeTab=2`,
    `services/${id}/edit`,
    `print/${id}/printService`,
    `clients/${order.customerId}/show`,
    `inventory/parts/${sandbox.record('part')}/show`,
    'messages/list',
    'appointments/list',
    'reports/main',
    'dashboard',
  ]) {
    await page.goto(`./#/app/${screen}`)
    await expect(page.getByRole('main')).toBeVisible()
    await expect(page.locator('main [aria-busy=true], .loading-bar')).toHaveCount(0)
    const wider = await page.evaluate(() => document.documentElement.scrollWidth - innerWidth)
    expect.soft(wider, screen).toBe(0)
  }
})
