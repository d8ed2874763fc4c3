import type { Part } from '@api/models/inventory'
import { desktop, expect, loginWith, loseAnswer, phone, test, told } from './support'

for (const viewport of [phone, desktop])
  test(`a part is found, copied once without its stock and deleted, ${viewport.width} px wide`, async ({
    page,
    sandbox,
  }) => {
    await page.setViewportSize(viewport)
    await sandbox.login(page, 'owner')
    await page.goto('./#/app/inventory/parts/list')
    const rows = page.locator('tbody tr')
    await expect(rows).toHaveCount(20)
    if (viewport === phone) await page.getByRole('button', { name: 'Ordenar y filtrar' }).click()
    await page.getByLabel('Filtrar por Grupo').fill('fren')
    await page.getByLabel('Filtrar por Marca').fill('frenox')
    await page.getByLabel('Filtrar por Precio').fill('$840')
    await expect(rows).toHaveText([/Disco de freno/])

    const choose = async (name: string) => {
      await rows.first().getByRole('button', { name: 'Opciones' }).click()
      await page.getByRole('menuitem', { name }).click()
    }
    await loseAnswer(page, '**/parts', () => choose('Duplicar'))
    await told(page, 'Error')
    await choose('Duplicar')
    await told(page, 'Parte duplicada')
    await expect(page.getByRole('heading', { name: 'Refacción: Disco de freno- Copia' })).toBeVisible()
    const copies = (await sandbox.read<Part[]>('parts')).filter(({ name }) => name === 'Disco de freno- Copia')
    expect(copies).toMatchObject([{ sku: 'FRE-203', stock: 0, price: 840 }])

    await page.goBack()
    await page.getByLabel('Filtrar por Descripción de parte').fill('disco de freno- ')
    await expect(rows).toHaveCount(1)
    await sandbox.next({ method: 'PUT', path: '*parts*', status: 500 })
    await choose('Eliminar')
    await page.getByRole('button', { name: 'Aceptar' }).click()
    await told(page, 'Error')
    await expect(rows).toHaveCount(1)
    await choose('Eliminar')
    await page.getByRole('button', { name: 'Aceptar' }).click()
    await told(page, 'Refacción eliminada')
    await expect(page.getByText('Sin Registros')).toBeVisible()
  })

test('ten thousand parts come page by page, also when they are narrowed', async ({ page, sandbox }) => {
  const names = ['Balata', 'Filtro', 'Sensor']
  const many = Array.from({ length: 10_000 }, (_, at) => ({ name: `${names[at % 3]} ${at}`, stock: at % 30, min: 1 }))
  await sandbox.write('parts', many)
  const longest = { rows: 0 }
  page.on('response', async (response) => {
    if (!/\/parts\?/.test(response.url())) return
    const { length } = (await response.json()) as Part[]
    longest.rows = Math.max(longest.rows, length)
  })
  await sandbox.login(page, 'owner')
  await page.goto('./#/app/inventory/parts/list')
  const rows = page.locator('tbody tr')
  await expect(page.getByText('1–20 de 10,030')).toBeVisible()
  await page.getByRole('button', { name: '502' }).click()
  await expect(page.getByText('10,021–10,030 de 10,030')).toBeVisible()
  await expect(rows).toHaveCount(10)
  await page.getByLabel('Filtrar por Descripción de parte').fill('sensor 999')
  await expect(rows).toHaveText([/Sensor 9992/, /Sensor 9995/, /Sensor 9998/])
  expect(longest.rows).toBe(20)

  // There is less than the minimum of one in thirty.
  await page.getByRole('link', { name: 'Debajo del Mínimo' }).click()
  await expect(page.getByText('1–20 de 339')).toBeVisible()
})

test('whoever may see nothing but the families is led to them, and keeps those that have parts', async ({
  page,
  sandbox,
}) => {
  const keys = ['menu', 'parts', 'families', 'families_create', 'families_edit', 'families_delete']
  await loginWith(page, sandbox, Object.fromEntries(keys.map((key) => [`inventory_${key}`, true])))
  await page.goto('./#/app/inventory/parts/list')
  await expect(page).toHaveURL(/families/)
  await expect(page.getByRole('group', { name: 'Refacciones' }).getByRole('link')).toHaveText(['Familias'])

  const choose = async (family: string, name: string) => {
    await page.getByRole('row', { name: family }).getByRole('button', { name: 'Opciones' }).click()
    await page.getByRole('menuitem', { name }).click()
  }
  await page.getByRole('button', { name: 'Nueva' }).click()
  await expect(page.getByLabel('Nombre de la familia')).toBeFocused()
  await page.keyboard.type('Llantas')
  await page.keyboard.press('Enter')
  await told(page, 'Grupo / Familia creada')
  await choose('Llantas', 'Editar')
  await expect(page.getByLabel('Nombre de la familia')).toBeFocused()
  await page.keyboard.type('Rines')
  await page.keyboard.press('Enter')
  await choose('Rines', 'Eliminar')
  await page.getByRole('button', { name: 'Aceptar' }).click()
  await expect(page.getByRole('row', { name: 'Rines' })).toHaveCount(0)

  await choose('Frenos', 'Eliminar')
  await expect(page.getByRole('dialog')).toContainText('La familia tiene refacciones asignadas')
})

test('a file of parts is imported once it has arrived, and a low one shows among those to buy', async ({
  page,
  sandbox,
}) => {
  await sandbox.login(page, 'owner')
  await page.goto('./#/app/inventory/parts/list')
  await page.getByRole('button', { name: 'Importar' }).click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Seleccionar' }).click()
  const buffer = Buffer.from('name,sku,stock,cost,price\nAbrazadera,ABR-1,-2,10,15\n')
  await (await chooser).setFiles({ name: 'partes.csv', mimeType: 'text/csv', buffer })
  const confirm = page.getByRole('button', { name: 'Confirmar' })
  await sandbox.next({ method: 'PATCH', path: 'Companies/*', status: 500 })
  await page.getByRole('button', { name: 'Subir' }).click()
  await told(page, 'Error')
  await expect(confirm).toHaveCount(0)
  await page.getByRole('button', { name: 'Subir' }).click()
  await confirm.click()
  await told(page, 'Productos importados con éxito')
  await expect(page).toHaveURL(/parts\/list/)

  await page.getByRole('link', { name: 'Debajo del Mínimo' }).click()
  await expect(page.locator('tbody tr').first()).toContainText('Abrazadera')
  await expect(page.locator('tbody tr')).toHaveCount(6)
})

test('the keys for the tax authority are stored beside what a colleague changes', async ({ page, sandbox }) => {
  const id = sandbox.record('part')
  await sandbox.login(page, 'owner')
  await page.goto(`./#/app/inventory/parts/${id}/show`)
  await page.getByRole('button', { name: 'Seleccionar / Cambiar Claves SAT' }).click()
  await sandbox.write(`parts/${id}`, { price: 135 })
  await page.getByLabel('Clave del Producto o Servicio').fill('25171707')
  await page.getByRole('button', { name: 'Cambiar Unidad' }).press('Enter')
  const unit = page.getByRole('row', { name: 'Pieza' })
  // Pressed once the dialog stands still.
  await unit.hover()
  await unit.press('Enter')
  await page.getByRole('button', { name: 'Guardar' }).click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page.getByRole('definition').filter({ hasText: '25171707' })).toBeVisible()
  await expect(page.getByText('$135.00')).toBeVisible()
})
