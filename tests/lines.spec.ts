import { expect, test, told } from './support'

test('lines are typed one after the other from the keyboard alone', async ({ page, sandbox }) => {
  await sandbox.login(page, 'owner')
  await page.goto('tests/pages/?Lines')
  const sale = page.getByRole('region', { name: 'Venta' })
  const press = (...keys: string[]) =>
    keys.reduce((before, key) => before.then(() => page.keyboard.press(key)), Promise.resolve())
  const waitsIn = (name: string) => expect(page.getByLabel(name, { exact: true }).first()).toBeFocused()

  await sale.getByRole('button', { name: 'Agregar Refacción' }).focus()
  await press('Enter')
  await waitsIn('Descripción')
  await page.keyboard.type('Balatas')
  await expect(page.getByRole('option').first()).toBeVisible()
  await press('ArrowDown', 'Enter')
  await waitsIn('Precio Unitario')
  await page.keyboard.type('250')
  await press('Tab')
  await page.keyboard.type('3')
  await press('Enter')

  await waitsIn('Descripción')
  await page.keyboard.type('Cable')
  await press('Enter')
  await page.keyboard.type('10.50')
  await press('Enter', 'Escape')
  await expect(sale.getByRole('status')).toHaveText('$760.50')
  await expect(sale.getByRole('button', { name: 'Agregar Refacción' })).toBeFocused()

  const goods = page.getByRole('region', { name: 'Traspaso' })
  await goods.getByRole('button', { name: 'Agregar Refacción' }).click()
  await page.keyboard.type('Cable')
  await press('Enter')
  await told(page, 'Elije una refacción del inventario')
})
