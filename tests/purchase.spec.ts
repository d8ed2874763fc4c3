import type { Page } from '@playwright/test'
import type { Invoice, Part } from '@api/models/inventory'
import type { Service } from '@api/models/services'
import { expect, loseAnswer, phone, test, told, type Sandbox } from './support'

const open = (page: Page, id: number) => page.goto(`./#/app/inventory/invoices/${id}/show`)
const tab = (page: Page, name: string) => page.getByRole('tab', { name }).click()
const state = (page: Page, name: string) => page.getByRole('switch', { name })
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const dialog = (page: Page) => page.getByRole('dialog')

test('a purchase becomes a bill, comes in line by line and serves an order', async ({ page, sandbox }) => {
  const id = sandbox.record('purchase')
  const { parts, total } = await sandbox.read<Invoice>(`invoices/${id}`, ['parts'])
  const stocks = () =>
    Promise.all(parts!.map(async ({ partId }) => (await sandbox.read<Part>(`parts/${partId}`)).stock))
  const before = await stocks()
  await sandbox.login(page, 'owner')
  await open(page, id)

  // Refused once its note stands: the second try makes no other.
  await sandbox.next({ method: 'PUT', path: `*/invoices/${id}`, status: 500 })
  await state(page, 'Convertir a Pagable').click()
  await told(page, 'Hubo un error')
  await state(page, 'Convertir a Pagable').click()
  await expect(state(page, 'Material Recibido')).not.toBeChecked()

  await tab(page, 'Refacciones')
  await button(page, 'Dar Entrada').first().click()
  await button(page, 'Aceptar').click()
  await dialog(page).getByRole('checkbox').first().click()
  await loseAnswer(page, '**/stockentries/*', () => button(page, 'Continuar').click())
  await told(page, 'Hubo un error')
  // It has arrived all the same.
  await expect(page.getByText('Entrado')).toHaveCount(1)
  await button(page, 'Dar Entrada').click()
  await button(page, 'Aceptar').click()
  await told(page, 'Factura marcada como Recibida')

  const bill = await sandbox.read<Invoice>(`invoices/${id}`, ['promissoryNotes', 'kardexes'])
  expect(bill).toMatchObject({ hasBill: true, received: true, promissoryNotes: [{ amount: total }] })
  expect([bill.promissoryNotes!.length, bill.kardexes!.length]).toEqual([1, 2])
  expect(await stocks()).toEqual(before.map((stock, at) => stock + parts![at]!.quantity))
  const { serviceParts } = await sandbox.read<Service>(`services/${sandbox.record('order2')}`, ['serviceParts'])
  const served = serviceParts!.find(({ stockentryId }) => stockentryId === parts![0]!.id)
  expect(served?.tags).toMatchObject([{ name: 'En espera de instalación' }])
})

/** A bill of 100. */
async function openBill(page: Page, sandbox: Sandbox, fields: Partial<Invoice> = {}) {
  const id = sandbox.record('bill')
  await sandbox.write(`invoices/${id}`, { total: 100, ...fields })
  await sandbox.login(page, 'owner')
  await open(page, id)
  return () => sandbox.read<Invoice>(`invoices/${id}`, ['payments', 'promissoryNotes'])
}

test('a bill is received at once, and paid once although the answer gets lost', async ({ page, sandbox }) => {
  await page.setViewportSize(phone)
  const bill = await openBill(page, sandbox)
  await state(page, 'Material Recibido').click()
  await button(page, 'Continuar').click()
  await told(page, 'Factura marcada como Recibida')
  // Payable on delivery.
  expect(await bill()).toMatchObject({ received: true, promissoryNotes: [{ days: 0, amount: 100 }] })

  await tab(page, 'Pagos')
  await button(page, 'Nuevo Pago').click()
  await dialog(page).getByLabel('Monto').fill('66.90')
  await dialog(page).getByLabel('Concepto').fill('Anticipo')
  await button(page, 'Transferencia').click()
  await loseAnswer(page, '**/expenses*', () => button(page, 'Registrar Pago').click())
  await told(page, 'Error')
  await button(page, 'Registrar Pago').click()
  await expect(page.getByText('Restante a pagar: $33.10')).toBeVisible()
  expect((await bill()).payments).toHaveLength(1)
})

test('the rest of a bill is paid to the cent, and owed again once a payment is deleted', async ({ page, sandbox }) => {
  const bill = await openBill(page, sandbox, { received: true })
  await expect(state(page, 'Pagada')).not.toBeChecked()
  // A colleague pays meanwhile.
  await sandbox.write('expenses', {
    ...{ amount: 66.9, concept: 'Anticipo', paymentMethod: 0 },
    ...{ discriminator: 'invoice', parentExpenseId: sandbox.record('bill') },
  })
  await state(page, 'Pagada').click()
  await button(page, 'Efectivo').click()
  await sandbox.next({ method: 'POST', path: '*/expenses', status: 500 })
  await button(page, 'Registrar Pago').click()
  await told(page, 'Hubo un error')
  expect((await bill()).payed).toBeFalsy()
  await button(page, 'Registrar Pago').click()
  await told(page, 'Factura marcada como Pagada')
  const { payed, payments } = await bill()
  expect([payed, payments!.map(({ amount }) => amount)]).toEqual([true, [66.9, 33.1]])

  await tab(page, 'Pagos')
  await page.getByRole('row', { name: 'Anticipo' }).getByRole('button', { name: 'Opciones' }).click()
  await page.getByRole('menuitem', { name: 'Eliminar' }).click()
  await button(page, 'Eliminar').click()
  await told(page, 'Pago eliminado')
  await expect(page.getByText('Restante a pagar: $66.90')).toBeVisible()
  expect((await bill()).payed).toBe(false)
})

test('parts in transit come in one by one, but none of a deleted purchase', async ({ page, sandbox }) => {
  await sandbox.write(`invoices/${sandbox.record('purchase')}`, { hasBill: true, deleted: true })
  await sandbox.login(page, 'owner')
  await page.goto('./#/app/inventory/inTransit')
  const lines = page.getByRole('row').filter({ has: button(page, 'Dar Entrada') })
  await expect(lines).toHaveCount(3)
  const admit = async () => {
    await lines.filter({ hasText: 'Alternador' }).getByRole('button', { name: 'Dar Entrada' }).click()
    await button(page, 'Aceptar').click()
  }
  await sandbox.next({ method: 'PUT', path: '*/stockentries/*', status: 500 })
  await admit()
  await told(page, 'Hubo un error')
  await expect(lines).toHaveCount(3)
  await admit()
  await told(page, 'Refacción en almacén')
  await expect(lines).toHaveCount(2)
})
