import type { Part } from '@api/models/inventory'
import { desktop, expect, loseAnswer, phone, test, told } from './support'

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
