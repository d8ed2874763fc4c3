import type { Provider } from '@api/models/inventory'
import { expect, loseAnswer, test, told } from './support'

test('a provider is registered with its contacts, and a supplier is taken in, each once', async ({ page, sandbox }) => {
  const stored = async (name: string) =>
    (await sandbox.read<Provider[]>('providers')).filter((provider) => provider.name === name)
  const save = page.getByRole('button', { name: 'Guardar' })
  await sandbox.login(page, 'owner')
  await page.goto('./#/app/inventory/providers/new')
  await expect(page.getByLabel('Nombre *')).toBeFocused()
  await page.keyboard.type('Frenos del Sur')
  await page.getByRole('button', { name: 'Agregar' }).click()
  await page.keyboard.type('Ana')
  await loseAnswer(page, '**/providers', () => save.click())
  await save.click()
  await told(page, 'Proveedor guardado')
  expect(await stored('Frenos del Sur')).toMatchObject([{ contacts: [{ name: 'Ana' }] }])
  await page.getByRole('tab', { name: 'Contactos' }).click()
  await expect(page.getByRole('cell', { name: 'Ana' })).toBeVisible()

  await page.goto('./#/app/inventory/providers/link')
  const supplier = page.getByRole('combobox', { name: 'Proveedores Registrados' })
  await supplier.click()
  await page.getByRole('option', { name: 'Mayoreo' }).click()
  await loseAnswer(page, '**/providers', () => save.click())
  await save.click()
  await expect(supplier).toHaveValue('')
  expect(await stored('Mayoreo Automotriz del Bajío')).toHaveLength(1)
})
