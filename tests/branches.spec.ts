import type { Company } from '@api/models/accounts'
import { expect, loseAnswer, test, told } from './support'

test('an owner makes a branch once, with the address it logs in with, and works in it', async ({ page, sandbox }) => {
  const save = page.getByRole('button', { name: 'Guardar' })
  await sandbox.login(page, 'owner')
  await page.goto('./#/app/workshops/new')
  await page.getByLabel('Email *').fill('tecnico@example.com')
  await page.getByLabel('Nombre *', { exact: true }).fill('Eva')
  await expect(page.getByText('Ya existe un taller con ese email')).toBeVisible()
  await page.getByLabel('Usar el mismo email').click()
  await expect(page.getByText('taller-02@example.com')).toBeVisible()
  await page.getByLabel('Celular *').fill('5551234567')
  await page.getByLabel('Teléfono *').fill('5551234568')
  await page.getByLabel('Nombre del Taller/Empresa *').fill('Mendoza Norte')
  await page.getByLabel('Nombre Corto de Empresa *').fill('Norte')
  await page.getByLabel('Código Postal *').fill('06700')
  await expect(page.getByLabel('Estado')).toBeDisabled()
  await page.getByLabel('Colonia/Localidad').fill('Roma Sur')
  await page.getByLabel('Contraseña *', { exact: true }).fill('secreto1')
  await page.getByLabel('Confirma la contraseña *').fill('secreto1')
  await loseAnswer(page, '**/workshops', () => save.click())
  await save.click()
  await told(page, 'Sucursal creada')
  await expect(page.getByRole('heading', { name: 'Sucursal: Mendoza Norte' })).toBeVisible()
  const made = (await sandbox.read<Company[]>('workshops')).filter(
    ({ companyShortName }) => companyShortName === 'Norte',
  )
  expect(made).toMatchObject([{ email: 'taller-02@example.com', localidad: 'Roma Sur', country: 'México' }])

  await page.getByRole('button', { name: 'Regresar' }).click()
  await page.getByRole('row', { name: 'Mendoza Norte' }).getByRole('button', { name: 'Opciones' }).click()
  await page.getByRole('menuitem', { name: 'Iniciar Sesión' }).click()
  await told(page, 'Cambio de sucursal')
  await expect(page.getByRole('button', { name: 'taller-02@example.com' })).toBeVisible()
})
