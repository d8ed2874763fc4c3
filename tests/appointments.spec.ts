import { addDays, format } from 'date-fns'
import type { Page } from '@playwright/test'
import type { Appointment, Reminder } from '@api/models/messages'
import type { Service } from '@api/models/services'
import { desktop, expect, loseAnswer, phone, test, told } from './support'

const inDays = (days: number) => format(addDays(new Date(), days), 'yyyy-MM-dd')

test('an appointment of an order is booked once, moved with its reminder and deleted', async ({ page, sandbox }) => {
  const card = page.getByRole('article').filter({ hasText: await sandbox.number('order0') })
  const dialog = page.getByRole('dialog', { name: 'Nueva cita' })
  const booked = card.getByRole('button', { name: / de 20\d\d/ })
  const save = () => dialog.getByRole('button', { name: 'Guardar' }).click()
  const stored = async () => {
    const found = await sandbox.read<Appointment[]>('appointments', ['reminder'])
    return found.filter(({ name }) => name === 'Cambio de balatas')
  }
  await sandbox.login(page, 'owner')
  await page.goto('./#/app/services/grid')
  await card.getByRole('button', { name: 'Sin cita' }).click()
  await expect(dialog.getByRole('combobox', { name: 'Buscar Cliente' })).toBeFocused()
  await dialog.getByRole('textbox', { name: 'Nombre' }).fill('Cambio de balatas')
  await dialog.getByLabel('Fecha').fill(inDays(9))
  await dialog.getByRole('combobox', { name: 'Hora' }).click()
  await page.keyboard.type('4:30 P')
  await page.keyboard.press('Enter')
  await dialog.getByRole('switch').click()
  await dialog.getByRole('button', { name: '3 días antes' }).click()

  await loseAnswer(page, '**/appointments', save)
  await told(page, 'Hubo un error al crear la cita')
  await sandbox.next({ method: 'POST', path: '*reminders', status: 500 })
  await save()
  await told(page, 'su recordatorio no')
  await save()
  await told(page, 'Cita creada')
  const [made, ...others] = await stored()
  expect(others).toEqual([])
  expect(format(new Date(made!.date), 'yyyy-MM-dd HH:mm')).toBe(`${inDays(9)} 16:30`)
  expect(format(new Date(made!.reminder!.dueDate), 'yyyy-MM-dd')).toBe(inDays(6))

  await booked.click()
  await dialog.getByLabel('Fecha').fill(inDays(12))
  await save()
  await told(page, 'Cita actualizada')
  const [moved] = await stored()
  expect(moved).toMatchObject({ phone: made!.phone, email: made!.email, serviceId: made!.serviceId })
  expect(format(new Date(moved!.reminder!.dueDate), 'yyyy-MM-dd')).toBe(inDays(9))

  await booked.click()
  await dialog.getByRole('button', { name: 'Eliminar' }).click()
  await page.getByRole('dialog', { name: '¿Eliminar cita?' }).getByRole('button', { name: 'Eliminar' }).click()
  await told(page, 'Cita eliminada')
  expect(await stored()).toEqual([])
  const reminders = await sandbox.read<Reminder[]>('reminders')
  expect(reminders.filter(({ appointmentId }) => appointmentId === made!.id)).toEqual([])
  await expect(card.getByRole('button', { name: 'Sin cita' })).toBeVisible()
})

test('an appointment that goes to another customer leaves the order of the one before, and its reminder too', async ({
  page,
  sandbox,
}) => {
  const stored = async () => {
    const found = await sandbox.read<Appointment[]>('appointments', ['reminder', 'customer'])
    return found.find(({ name }) => name === 'Cambio de balatas')
  }
  await sandbox.login(page, 'owner')
  await page.goto('./#/app/appointments/list')
  const dialog = page.getByRole('dialog', { name: 'Nueva cita' })
  const customer = dialog.getByRole('combobox', { name: 'Buscar Cliente' })
  await page.getByRole('button', { name: 'Nueva cita' }).click()
  await expect(customer).toBeFocused()
  await dialog.getByRole('combobox', { name: 'Buscar servicio' }).click()
  await page.getByRole('option').first().click()
  await dialog.getByRole('textbox', { name: 'Nombre' }).fill('Cambio de balatas')
  await dialog.getByRole('switch').click()
  await dialog.getByRole('button', { name: 'Guardar' }).click()
  await told(page, 'Cita creada')
  expect((await stored())?.reminder?.serviceId).toEqual(expect.any(Number))

  await page.getByRole('button', { name: 'Cambio de balatas' }).click()
  await expect(customer).toBeFocused()
  await page.keyboard.type('Bruno')
  await page.keyboard.press('Tab')
  await expect(dialog.getByRole('combobox', { name: 'Buscar servicio' })).toHaveValue('')
  await dialog.getByRole('button', { name: 'Guardar' }).click()
  await told(page, 'Cita actualizada')
  const now = await stored()
  expect(now).toMatchObject({ customer: { name: 'Bruno' }, serviceId: null, vehicleId: null })
  expect(now!.reminder).toMatchObject({ customerId: now!.customerId, serviceId: null })
})

test('an appointment that has passed takes a note, and shows the order that came from it', async ({
  page,
  sandbox,
}) => {
  const id = sandbox.record('order3')
  const { appointmentId, filesPrefix } = await sandbox.read<Service>(`services/${id}`)
  const card = page.getByRole('article').filter({ hasText: await sandbox.number('order3') })
  const dialog = page.getByRole('dialog', { name: 'Nueva cita' })
  await sandbox.login(page, 'owner')
  await page.goto('./#/app/services/grid')
  await card.getByRole('button', { name: / de 20\d\d/ }).click()
  await expect(dialog.getByRole('combobox', { name: 'Buscar servicio' })).toHaveValue(new RegExp(filesPrefix))
  await dialog.getByLabel('Notas').fill('Trajo su refacción')
  await dialog.getByRole('button', { name: 'Guardar' }).click()
  await told(page, 'Cita actualizada')
  const stored = await sandbox.read<Appointment>(`appointments/${appointmentId}`)
  expect(stored).toMatchObject({ problem: 'Trajo su refacción', serviceId: id })
})

test('whoever is quicker than the appointment opens goes on in the field chosen', async ({ page, sandbox }) => {
  await sandbox.login(page, 'owner')
  await page.goto('./#/app/appointments/list')
  const appointment = page.getByRole('button', { name: 'Cita de Bruno Castillo' }).first()
  await expect(appointment).toBeVisible()
  await page.clock.install()
  await page.clock.pauseAt(Date.now() + 1000)
  await appointment.click()
  const notes = page.getByRole('dialog').getByLabel('Notas')
  await expect(notes).toBeAttached()
  await page.clock.runFor(100)
  await notes.focus()
  await page.clock.runFor(1000)
  await page.keyboard.type('Trae su refacción')
  await expect(notes).toHaveValue('Trae su refacción')
})

test('an appointment keeps what two people change at once, its reminder too', async ({ page, sandbox }) => {
  const stored = async () => {
    const found = await sandbox.read<Appointment[]>('appointments', ['reminder'])
    return found.find(({ name }) => name === 'Cita de Bruno Castillo')!
  }
  const dialogOf = (window: Page) => window.getByRole('dialog', { name: 'Nueva cita' })
  const { date } = await stored()
  await sandbox.login(page, 'owner')
  const other = await page.context().newPage()
  for (const window of [page, other]) {
    // A page in the background takes its time.
    await window.bringToFront()
    await window.goto('./#/app/appointments/list')
    await window.getByRole('button', { name: 'Cita de Bruno Castillo' }).first().click()
  }
  await dialogOf(other).getByLabel('Notas').fill('Trae su refacción')
  await dialogOf(page).getByLabel('Fecha').fill(inDays(6))
  for (const window of [page, other]) {
    await window.bringToFront()
    await dialogOf(window).getByRole('button', { name: 'Guardar' }).click()
    await told(window, 'Cita actualizada')
  }
  const now = await stored()
  expect(now).toMatchObject({ problem: 'Trae su refacción', date: addDays(date, 5).toISOString() })
  expect(now.reminder!.dueDate).toBe(addDays(date, 4).toISOString())
})

for (const [device, viewport] of Object.entries({ phone, desktop }))
  test(`on a ${device} the calendar books a day at ten and a time as it is, and an order begins from it`, async ({
    page,
    sandbox,
  }) => {
    const dialog = page.getByRole('dialog', { name: 'Nueva cita' })
    const time = dialog.getByRole('combobox', { name: 'Hora' })
    async function bookFor(customer: string) {
      await dialog.getByRole('combobox', { name: 'Buscar Cliente' }).fill(customer)
      await page.getByRole('option', { name: customer }).click()
      await dialog.getByRole('button', { name: 'Guardar' }).click()
      await expect(dialog).toBeHidden()
    }
    await page.setViewportSize(viewport)
    await sandbox.login(page, 'owner')
    await page.goto('./#/app/appointments/list')
    await page.getByRole('button', { name: 'Continuar' }).click()
    await page.getByRole('button', { name: /15 de .* de 20/ }).click()
    if (device === 'phone') await page.getByRole('button', { name: 'Nueva cita' }).last().click()
    await expect(time).toHaveValue('10:00 AM')
    await bookFor('Daniel Ochoa')
    await expect(page.getByRole('button', { name: '10:00 AM Cita de Daniel Ochoa' })).toBeVisible()

    await page.getByRole('button', { name: 'Semana' }).click()
    await page.getByTitle('4:30 PM').first().click()
    await expect(time).toHaveValue('4:30 PM')
    await bookFor('Miguel Tapia')
    await page.getByRole('button', { name: '4:30 PM Cita de Miguel Tapia' }).click()
    await dialog.getByRole('button', { name: 'Convertir a servicio' }).click()
    await expect(page.getByText('Miguel Tapia')).toBeVisible()
    await page.getByLabel('Kilometraje').fill('15000')
    await page.getByRole('button', { name: '3 Cuarto' }).click()
    await page.getByRole('button', { name: 'Guardar' }).click()
    await told(page, 'Servicio creado')
    const kept = async () =>
      (await sandbox.read<Appointment[]>('appointments')).find(({ name }) => name === 'Cita de Miguel Tapia')
    await expect.poll(kept).toMatchObject({ attended: true })
  })
