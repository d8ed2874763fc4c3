import type { Part, Partbrand, PartFamily } from '@api/models/inventory'
import type { PosCashier, PosDiscount } from '@api/models/sales'
import { desktop, expect, phone, test, told } from './support'

for (const viewport of [phone, desktop])
  test(`a discount on 200 parts that is refused half-way is finished by the next save, ${viewport.width} px wide`, async ({
    page,
    sandbox,
  }) => {
    await page.setViewportSize(viewport)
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

    let [sent, taken] = [0, 90]
    await page.route('**/parts/*', (route) =>
      ++sent > taken ? route.fulfill({ status: 500, json: {} }) : route.continue(),
    )
    await save.click()
    await told(page, 'Hubo un error')
    expect((await discounts())[0]!.parts).toHaveLength(90)
    ;[sent, taken] = [0, Infinity]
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

test('a discount takes a brand from another one, and gives it back when it is deleted', async ({ page, sandbox }) => {
  const linked = async (id: number) => {
    const [brands, families] = await Promise.all([
      sandbox.read<Partbrand[]>('partbrands'),
      sandbox.read<PartFamily[]>('partFamilies'),
    ])
    return [...brands, ...families].flatMap(({ name, posDiscountId }) => (posDiscountId === id ? name : []))
  }
  await sandbox.login(page, 'owner')
  await page.goto('./#/app/pos/discounts/new')
  await page.getByLabel('Nombre *').fill('Fin de año')
  await page.getByLabel('Porcentaje *').fill('20')
  const choose = async (kind: string, name: string) => {
    await page.getByRole('button', { name: kind }).click()
    await page.getByRole('combobox', { name: kind }).fill(name)
    await page.getByRole('option', { name }).click()
    await page.keyboard.press('Escape')
  }
  await choose('Grupo/Familia', 'Frenos')
  await choose('Marca', 'Frenox')
  await page.getByRole('button', { name: 'Guardar' }).click()
  await told(page, 'Descuento creado')
  await expect(page).toHaveURL(/discounts\/\d+\/show/)
  const id = Number(/discounts\/(\d+)/.exec(page.url())![1])
  expect(await linked(id)).toEqual(['Frenox'])

  // Deleted half-way it stays in the list until its brand is free.
  await page.goto('./#/app/pos/main?tab=discounts')
  const row = page.getByRole('row', { name: 'Fin de año' })
  const remove = async () => {
    await row.getByRole('button', { name: 'Opciones' }).click()
    await page.getByRole('menuitem', { name: 'Eliminar' }).click()
    await page.getByRole('button', { name: 'Aceptar' }).click()
  }
  await sandbox.next({ method: 'PUT', path: '*partbrands*', status: 500 })
  await remove()
  await told(page, 'Hubo un error')
  await expect(row).toBeVisible()
  await remove()
  await told(page, 'Descuento eliminado')
  await expect(row).toBeHidden()
  expect(await linked(id)).toEqual([])
})

test('a shift shows what was counted at its end', async ({ page, sandbox }) => {
  await page.setViewportSize(phone)
  await sandbox.login(page, 'owner')
  await page.goto('./#/app/pos/main')
  await page.getByRole('row', { name: 'Caja 1' }).filter({ hasText: 'Cerrado' }).click()
  await expect(page.getByText('$1,190.00')).toBeVisible()
  await page.getByRole('button', { name: 'Detalle de Monto de Corte' }).click()
  await expect(page.getByRole('dialog').getByRole('row', { name: '$500 2' })).toBeVisible()
})

test('a register is made, renamed and deleted, but not while it has shifts', async ({ page, sandbox }) => {
  await sandbox.login(page, 'owner')
  await page.goto('./#/app/pos/main')
  await page.getByRole('tab', { name: 'Cajas' }).click()
  await page.getByRole('button', { name: 'Agregar' }).click()
  await expect(page.getByLabel('Nombre de la caja')).toBeFocused()
  await page.keyboard.type('Caja 9')
  await page.keyboard.press('Enter')
  const pick = async (name: string, entry: string) => {
    await page.getByRole('row', { name }).getByRole('button', { name: 'Opciones' }).click()
    await page.getByRole('menuitem', { name: entry }).click()
  }
  const remove = (name: string) => pick(name, 'Eliminar')
  await pick('Caja 9', 'Editar')
  await expect(page.getByLabel('Nombre de la caja')).toBeFocused()
  await page.getByLabel('Nombre de la caja').fill('Mostrador')
  await page.keyboard.press('Enter')
  await remove('Caja 1')
  await expect(page.getByText('La caja tiene turnos asignados')).toBeVisible()
  await page.getByRole('button', { name: 'Aceptar' }).click()
  await remove('Mostrador')
  await page.getByRole('button', { name: 'Aceptar' }).click()
  await expect(page.getByRole('row', { name: 'Mostrador' })).toBeHidden()
  const registers = await sandbox.read<PosCashier[]>('cashiers')
  expect(registers.filter(({ name }) => ['Caja 1', 'Mostrador'].includes(name)).map((one) => one.deleted)).toEqual([
    false,
    true,
  ])
})
