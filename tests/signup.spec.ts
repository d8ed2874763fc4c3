import type { Page } from '@playwright/test'
import { expect, loseAnswer, test, told } from './support'

/** Everything but the password. */
async function fillSignup(page: Page, email: string) {
  await page.goto('#/app/pages/signup')
  await page.getByLabel('Nombre Completo').fill('Ana Ruiz')
  await page.getByLabel('Correo Electrónico').fill(email)
  await page.getByLabel('País').fill('mex')
  await page.getByRole('option', { name: 'México' }).click()
  await page.getByLabel('Celular').pressSequentially('5512345678')
  await page.getByLabel('Teléfono').fill('(55) 1234-5678')
  await page.getByLabel('Nombre del Taller/Empresa').fill('Taller Ruiz')
}

test('a new workshop signs up, answers the questions and gets to the first steps', async ({ page, sandbox }) => {
  await fillSignup(page, sandbox.account('owner').email)
  await page.getByLabel('Contraseña *', { exact: true }).fill('secreta')
  await page.getByLabel('Confirma la contraseña').fill('secreto')
  await page.getByLabel('Nombre Completo').focus()
  await expect(page.getByText('Los valores no coinciden')).toBeVisible()
  const create = page.getByRole('button', { name: 'Crear Mi Cuenta' })
  await expect(create).toBeDisabled()
  await page.getByLabel('Confirma la contraseña').fill('secreta')
  await create.click()
  await expect(page.getByText('El email ya está registrado')).toBeVisible()

  await page.getByLabel('Correo Electrónico').fill('ana@ruiz.example')
  await create.click()
  await expect(page.getByText('Bienvenido Ana Ruiz!')).toBeVisible()
  await page.getByRole('button', { name: 'Empezar' }).click()

  for (const [question, answer] of [
    ['Qué posición tienes en la empresa', 'Dueño'],
    ['¿Cuántos empleados son?', 'de 2 a 5'],
    ['¿Cuentas con asistente administrativo?', 'No'],
  ] as const) {
    await page.getByRole('combobox', { name: question }).click()
    await page.getByRole('option', { name: answer }).click()
  }
  await page.getByLabel('Código Postal').fill('06700')
  await page.getByRole('button', { name: 'Reparaciones' }).click()
  const next = page.getByRole('button', { name: 'Continuar' })
  await expect(next).toBeDisabled()
  for (const vehicle of ['Motocicletas', 'Botes', 'Autos', 'Botes'])
    await page.getByRole('button', { name: vehicle }).click()

  const saved = page.waitForRequest((request) => request.method() === 'PATCH')
  await next.click()
  expect((await saved).postDataJSON()).toEqual({
    calculateKyc: true,
    zip: '06700',
    kyc: {
      position: 'Dueño',
      employeesQuantity: 'de 2 a 5',
      hasAssistant: 'No',
      servicesTypes: ['Reparaciones y Matenimiento'],
      vehiclesTypes: ['Motocicletas', 'Autos'],
    },
  })
  await expect(page).toHaveURL(/welcome$/)
})

test('a sign-up whose answer got lost goes on with the account that it has made', async ({ page }) => {
  await fillSignup(page, 'eva@ruiz.example')
  await page.getByLabel('Contraseña *', { exact: true }).fill('secreta')
  await page.getByLabel('Confirma la contraseña').fill('secreta')
  const create = page.getByRole('button', { name: 'Crear Mi Cuenta' })
  await loseAnswer(page, '**/Companies', () => create.click())
  await told(page, 'Error')
  await create.click()
  await expect(page).toHaveURL(/kyc$/)
})

test('a prospect is asked for ramps only with motorcycles, and its postal code fills the address', async ({ page }) => {
  await page.goto('#/app/pages/signupProspect')
  const country = page.getByRole('combobox', { name: 'País' })
  await country.focus()
  // On a slow device all keys arrive at once.
  const busy = page.evaluate(() => {
    setTimeout(() => {
      const end = performance.now() + 300
      while (performance.now() < end);
    })
  })
  const { keyboard } = page
  await Promise.all([busy, keyboard.press('z'), keyboard.press('z'), keyboard.press('Tab')])
  await expect(page.getByText('Este campo es requerido')).toBeVisible()
  for (const [label, text] of Object.entries({
    Email: 'ana@ruiz.example',
    'Nombre *': 'Ana',
    Apellido: 'Ruiz',
    Teléfono: '33 1234 5678',
    'Nombre del Taller/Empresa': 'Taller Ruiz',
    'Nombre Corto de Empresa': 'Ruiz',
    'Código Postal': '44100',
    'Número de empleados': '4',
    'Número de Administrativos': 'uno o dos',
    'Promedio de Servicios Mensuales': '80',
    'Superficie del Taller': '250.5',
  }))
    await page.getByLabel(label).fill(text)
  await page.getByLabel('Celular').pressSequentially('3312345678')
  await page.getByLabel('Cómo se enteró').click()
  await page.getByRole('option', { name: 'Recomendación' }).click()
  await expect(page.getByLabel('Estado')).toHaveValue('Jalisco')
  await expect(page.getByLabel('Estado')).toBeDisabled()
  await expect(page.getByText('Este campo es requerido')).toHaveCount(0)

  const send = page.getByRole('button', { name: 'Enviar' })
  await expect(send).toBeEnabled()
  await page.getByText('Motocicletas').click()
  await expect(send).toBeDisabled()
  await page.getByLabel('Número de Rampas').fill('3')
  await loseAnswer(page, '**/Prospects', () => send.click())
  await told(page, 'Error')
  await send.click()
  const created = page.waitForRequest(/Prospects/)
  await page.getByRole('dialog', { name: '¿Enviar otra vez?' }).getByRole('button', { name: 'Enviar' }).click()
  expect((await created).postDataJSON()).toMatchObject({
    cellphone: '(331)234-5678',
    state: 'Jalisco',
    country: 'México',
    companyType: '2',
    kyc: { techniciansQty: 4, managersQty: 'uno o dos', rampsQty: 3, workshopArea: 250.5 },
  })
  await expect(page.getByText('Pre registro exitoso')).toBeVisible()
})
