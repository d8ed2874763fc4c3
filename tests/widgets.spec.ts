import { expect, phone, test } from './support'

test('a phone shows 2,000 rows as cards, the last one too, and never scrolls the page sideways', async ({ page }) => {
  await page.setViewportSize(phone)
  await page.goto('tests/pages/?Table')
  await page.getByLabel('por página').selectOption('2000')
  const first = page.getByText('ORD-1000', { exact: true })
  await expect(first).not.toBeAttached()
  await page.locator('tbody').first().hover()
  await expect(async () => {
    await page.mouse.wheel(0, 1_000_000)
    await expect(first).toBeInViewport({ timeout: 300 })
  }).toPass()
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(phone.width)
})

test('a row is found, opened and deleted from the keyboard alone', async ({ page }) => {
  await page.goto('tests/pages/?Table')
  await page.getByLabel('Buscar').focus()
  await page.keyboard.type('ord-2990')
  await expect(page.locator('tbody tr')).toHaveCount(1)
  await page.locator('tbody tr').focus()
  await page.keyboard.press('Enter')
  await expect(page.locator('output')).toHaveText('ORD-2990')
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('menuitem', { name: 'Editar' })).toBeFocused()
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await expect(page.getByText('No encontramos resultados')).toBeVisible()
})

test('a report is saved as a workbook, and its card collapses and opens in a lightbox', async ({ page }) => {
  await page.goto('tests/pages/?Widgets')
  const saved = page.waitForEvent('download')
  const save = page.getByRole('button', { name: 'Exportar a excel' })
  await save.click()
  expect((await saved).suggestedFilename()).toBe('EstadoTaller.xlsx')

  const choose = async (name: string) => {
    await page.getByRole('button', { name: 'Opciones' }).click()
    await page.getByRole('menuitem', { name }).click()
  }
  await choose('Minimize')
  await expect(save).toBeHidden()
  await choose('Expand')
  await expect(save).toBeVisible()
  await choose('Open in Lightbox')
  await expect(page.getByRole('button', { name: 'Cerrar' })).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('button', { name: 'Cerrar' })).toBeHidden()
})
