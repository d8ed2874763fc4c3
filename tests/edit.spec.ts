import type { Page } from '@playwright/test'
import { expect, test } from './support'

const field = (page: Page, label: string) => page.getByLabel(label, { exact: true })

test('a quote gets a repair line by line, and a refused save loses and doubles nothing', async ({ page, sandbox }) => {
  await sandbox.login(page, 'owner')
  const id = sandbox.record('quote')
  await page.goto(`./#/app/services/${id}/edit?budget=true`)
  await expect(page.getByText('$344.52')).toBeVisible()

  await page.getByRole('button', { name: 'Agregar Nueva Reparación' }).click()
  await field(page, 'Agrega un nombre a la reparación').fill('Frenos')
  await page.getByRole('button', { name: 'Refacción', exact: true }).click()
  await field(page, 'Descripción').fill('Balatas delanteras')
  await field(page, 'Precio Unitario').fill('1,200')
  await field(page, 'Cantidad').fill('2')
  await field(page, 'Cantidad').press('Enter')
  await page.getByRole('button', { name: 'Agregar Mano de Obra' }).click()
  await field(page, 'Descripción').fill('Cambio de balatas')
  await field(page, 'Precio Unitario').fill('600')
  await field(page, 'Precio Unitario').press('Enter')
  // 180 of the other repairs and 150 of labour, less 10 %, plus VAT.
  await expect(page.getByText('$3,476.52')).toBeVisible()

  await sandbox.next({ method: 'POST', path: '*servicePackages', status: 500 })
  const save = page.getByRole('button', { name: 'Guardar' })
  await save.click()
  await expect(page.getByRole('alert').filter({ hasText: 'Error' })).toBeVisible()
  await save.click()
  await expect(page).toHaveURL(/show\?activeTab=2/)
  const { token } = sandbox.account('owner')
  const filter = JSON.stringify({ include: 'servicePackages' })
  const answer = await page.request.get(`api/Services/${id}?filter=${filter}`, { headers: { authorization: token } })
  const order = (await answer.json()) as { price: number; servicePackages: { name: string; price: number }[] }
  expect(order.servicePackages.map(({ name, price }) => [name, price])).toEqual([
    ['Limpiaparabrisas', 100],
    ['Luces', 80],
    ['Frenos', 3000],
  ])
  expect(order.price).toBeCloseTo(3476.52)
})
