import type { Part } from '@api/models/inventory'
import type { PosCashier, PosDiscount } from '@api/models/sales'
import { expect, test, told } from './support'

test('a discount on 200 parts that is refused half-way is finished by the next save', async ({ page, sandbox }) => {
  await Promise.all(
    Array.from({ length: 200 }, (_, n) => sandbox.write('parts', { name: `Bujía ${n}`, deleted: false })),
  )
  const discounts = async () =>
    (await sandbox.read<PosDiscount[]>('posDiscount', ['parts'])).filter(({ name }) => name === 'Bujías')
  const save = page.getByRole('button', { name: 'Guardar' })
  await sandbox.login(page, 'owner')
  await page.goto('./#/app/pos/discounts/new')
  await expect(page.getByLabel('Nombre *')).toBeFocused()
  await page.keyboard.type('Bujías')
  await page.keyboard.press('Tab')
  await page.keyboard.type('15')
  await page.getByRole('button', { name: 'Refacción' }).click()
  await page.getByRole('searchbox', { name: 'Buscar' }).fill('bujía')
  for (const shown of [100, 200]) {
    if (shown === 200) await page.getByRole('button', { name: '2', exact: true }).click()
    else await page.getByRole('combobox', { name: 'por página' }).selectOption('100')
    await page.getByRole('checkbox', { name: 'Todos' }).check()
    await expect(page.getByText(`Elegidas (${shown})`)).toBeVisible()
  }

  let sent = 0
  await page.route('**/parts/*', (route) => (++sent > 90 ? route.fulfill({ status: 500, json: {} }) : route.continue()))
  await save.click()
  await told(page, 'Hubo un error')
  expect((await discounts())[0]!.parts).toHaveLength(90)
  await page.unroute('**/parts/*')
  sent = 0
  page.on('request', (request) => (sent += Number(request.method() === 'PUT')))
  await save.click()
  await told(page, 'Descuento creado')
  await expect(page.getByRole('heading', { name: 'Refacciones (200)' })).toBeVisible()
  const [discount, ...others] = await discounts()
  expect([discount!.parts!.length, others, sent]).toEqual([200, [], 110])
  expect(+new Date(discount!.endDate) - +new Date(discount!.startDate)).toBe(86_399_999)

  // A colleague has given one of them to another discount meanwhile, and another is taken out here.
  await page.getByRole('button', { name: 'Editar' }).click()
  const [moved, dropped] = discount!.parts as Part[]
  await page.getByRole('searchbox', { name: 'Buscar' }).fill(dropped!.name)
  await page.getByRole('checkbox', { name: dropped!.name, exact: true }).uncheck()
  await sandbox.write(`parts/${moved!.id}`, { posDiscountId: 1 })
  await save.click()
  await told(page, 'Descuento actualizado')
  await expect(page.getByRole('heading', { name: 'Refacciones (198)' })).toBeVisible()
})

test('a register is made and deleted, but not while it has shifts', async ({ page, sandbox }) => {
  await sandbox.login(page, 'owner')
  await page.goto('./#/app/pos/main')
  await page.getByRole('tab', { name: 'Cajas' }).click()
  await page.getByRole('button', { name: 'Agregar' }).click()
  await expect(page.getByLabel('Nombre de la caja')).toBeFocused()
  await page.keyboard.type('Caja 9')
  await page.keyboard.press('Enter')
  const remove = async (name: string) => {
    await page.getByRole('row', { name }).getByRole('button', { name: 'Opciones' }).click()
    await page.getByRole('menuitem', { name: 'Eliminar' }).click()
  }
  await remove('Caja 1')
  await expect(page.getByText('La caja tiene turnos asignados')).toBeVisible()
  await page.getByRole('button', { name: 'Aceptar' }).click()
  await remove('Caja 9')
  await page.getByRole('button', { name: 'Aceptar' }).click()
  await expect(page.getByRole('row', { name: 'Caja 9' })).toBeHidden()
  const registers = await sandbox.read<PosCashier[]>('cashiers')
  expect(registers.filter(({ name }) => ['Caja 1', 'Caja 9'].includes(name)).map((one) => one.deleted)).toEqual([
    false,
    true,
  ])
})
