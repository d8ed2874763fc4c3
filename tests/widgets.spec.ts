/*
 * Drives the widgets and several screens in a real browser, finding elements mainly by the labels,
 * roles and texts a user meets. Each test opens its own page, where the part after the question
 * mark names what is shown, and those that need server records log in through the sandbox first.
 * Planned failures, request listeners and waits for downloads or file choosers are set up before
 * the step that triggers them, since they miss whatever happened earlier. Results are read back
 * from the page, often from an output element, or from the requests that were recorded.
 */
import type { Service } from '@api/models/services'
import { expect, phone, test } from './support'

test('a phone shows 2,000 rows as cards, the last one too, and never scrolls the page sideways', async ({ page }) => {
  await page.setViewportSize(phone)
  await page.goto('tests/pages/?Table')
  await page.getByLabel('por página').selectOption('2000')
  const first = page.getByText('ORD-1000', { exact: true })
  // Not attached is stricter than hidden: a row far down has no element at all until scrolling
  // comes near it.
  await expect(first).not.toBeAttached()
  // The wheel acts on whatever lies under the pointer, so the pointer has to rest on the table
  // first.
  await page.locator('tbody').first().hover()
  // One turn of the wheel may not reach the end, because rows are added while scrolling. The short
  // inner timeout lets an attempt fail quickly, so that the wheel is turned again.
  await expect(async () => {
    await page.mouse.wheel(0, 1_000_000)
    await expect(first).toBeInViewport({ timeout: 300 })
  }).toPass()
  // Content wider than the screen would raise scrollWidth above the width of the viewport.
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(phone.width)
})

test('a row is found, opened and deleted from the keyboard alone', async ({ page }) => {
  await page.goto('tests/pages/?Table')
  await page.getByLabel('Buscar').focus()
  // Lower case on purpose: the search has to find ORD-2990 whatever the case.
  await page.keyboard.type('ord-2990')
  // Waiting for a single row also makes the next locator unambiguous; focusing one that matches
  // several rows would throw.
  await expect(page.locator('tbody tr')).toHaveCount(1)
  await page.locator('tbody tr').focus()
  await page.keyboard.press('Enter')
  await expect(page.locator('output')).toHaveText('ORD-2990')
  await page.keyboard.press('Space')
  await expect(page.getByText('Elegidas: 1')).toBeVisible()
  // Focus is still on the row, and two steps lead from it to the button that opens its menu.
  // Another focusable element in between would break this count.
  await page.keyboard.press('Tab')
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('menuitem', { name: 'Editar' })).toBeFocused()
  // Two steps down from the focused first choice reach the one that deletes. The search still
  // stands, so losing its only match leaves the empty message instead of other rows.
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await expect(page.getByText('Sin Registros')).toBeVisible()
})

test('a list paged by the server keeps its ticks, looks up what is typed under a column, and can be tried again', async ({
  page,
  sandbox,
}) => {
  await sandbox.login(page, 'owner')
  await page.goto('tests/pages/?Parts')
  const all = page.getByLabel('Todos')
  const ticked = page.locator('output')
  const rows = page.locator('tbody tr')
  await expect(rows).toHaveCount(10)
  await all.check()
  await page.getByRole('button', { name: '2', exact: true }).click()
  // The box speaks for the page on view: the ten ticks of page one don't count as ticks on page
  // two.
  await expect(all).not.toBeChecked()
  await rows.first().focus()
  await page.keyboard.press('Space')
  // Ten rows from the first page and one from the second: 10 + 1 = 11.
  await expect(ticked).toHaveText('11')
  await page.getByRole('button', { name: '1', exact: true }).click()
  await expect(all).toBeChecked()

  // Has to be arranged before the filter is filled in, as typing there sends the request that is
  // meant to fail.
  await sandbox.next({ method: 'GET', path: '*parts', status: 500 })
  await page.getByLabel('Filtrar por Marca').fill('lubri')
  await page.getByRole('button', { name: 'Reintentar' }).click()
  // A list of patterns also fixes the number of rows: exactly five, each matching its own pattern.
  // The retry must therefore repeat the lookup with the filter still applied.
  await expect(rows).toHaveText([/Lubrimax/, /Lubrimax/, /Lubrimax/, /Lubrimax/, /Lubrimax/])
  await page.getByLabel('Filtrar por Marca').fill('no such brand')
  await expect(page.getByText('Sin Registros')).toBeVisible()
  // Ticks outlive a filter that shows none of the ticked rows.
  await expect(ticked).toHaveText('11')
})

test('a report is saved as a workbook, and its card collapses and opens in a lightbox', async ({ page }) => {
  await page.goto('tests/pages/?Widgets')
  // Not awaited here: the wait must begin before the click, or a quick download would be missed.
  const saved = page.waitForEvent('download')
  const save = page.getByRole('button', { name: 'Exportar a excel' })
  await save.click()
  expect((await saved).suggestedFilename()).toBe('EstadoTaller.xlsx')

  // Choosing an item closes the menu, so it is opened anew for each choice.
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

test('typing replaces what the Tab key reaches, and only what was typed is sent', async ({ page, sandbox }) => {
  await sandbox.login(page, 'owner')
  // Comes before the page is opened, because the banks are requested while it loads.
  await sandbox.next({ method: 'GET', path: '*banks', status: 500 })
  await page.goto('tests/pages/?Fields')
  const save = page.getByRole('button', { name: 'Guardar' })
  await page.getByRole('button', { name: 'Reintentar' }).click()
  await expect(save).toBeEnabled()
  const output = page.getByRole('status')
  // The only bank has filled itself in.
  await expect(output).toContainText('"changed": false')

  await page.getByLabel('Nombre *').focus()
  // Moves on with Tab until the field has the focus, then types without clearing it. The old value
  // is replaced only because arriving by Tab selects it; focusing the field by script would not
  // test that. Calls follow the order of the fields on the page.
  const fill = async (field: string, text: string) => {
    while (!(await page.getByLabel(field).evaluate((input) => input === document.activeElement)))
      await page.keyboard.press('Tab')
    await page.keyboard.type(text)
  }
  await fill('Celular', '4498765432')
  await fill('Precio', '800')
  await fill('Horas', '2.5')
  await fill('País', 'beli')
  await page.keyboard.press('Enter')
  await fill('Refacción', '9999')
  await page.keyboard.press('Enter')
  // One part is chosen already, so adding the part with id 77 makes two chips and sends ids 8 and
  // 77.
  await fill('Familias', 'balero 77')
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await expect(page.locator('.q-chip')).toHaveCount(2)
  await page.keyboard.press('Escape')
  await save.click()
  const sent = JSON.parse(await output.innerText()).sent
  // Other properties may be present within these objects, but the array must hold exactly these
  // two parts. The ten digits 4498765432 come out as (449)876-5432, and price and hours as
  // numbers, not text.
  expect(sent).toMatchObject({
    phone: '(449)876-5432',
    price: 800,
    hours: 2.5,
    country: 'Belice',
    part: { id: 9999 },
    parts: [{ id: 8 }, { id: 77 }],
  })
  // Closes the gap toMatchObject leaves: no other key may be sent, and the order counts too. The
  // name was focused but not typed in, so it is absent; bankId is there because the bank was
  // filled in by the page.
  expect(Object.keys(sent)).toEqual(['phone', 'price', 'hours', 'country', 'part', 'parts', 'bankId'])
})

test('a chart is drawn anew for every period, also after one without anything', async ({ page }) => {
  await page.goto('tests/pages/?Widgets')
  const [pie, next] = [page.getByRole('figure').first(), page.getByRole('button', { name: 'Otro período' })]
  // Reads the one pixel at the centre of the canvas. Its fourth value is the opacity, which is 0
  // on a blank canvas and above 0 once something is painted there.
  const isDrawn = () =>
    pie.locator('canvas').evaluate((canvas: HTMLCanvasElement) => {
      const { data } = canvas.getContext('2d')!.getImageData(canvas.width / 2, canvas.height / 2, 1, 1)
      return data[3]! > 0
    })
  await expect(pie.getByRole('row', { name: 'Recibido 12' })).toBeAttached()
  // Polled, since the row of figures can be in the page before the chart has been painted.
  await expect.poll(isDrawn).toBe(true)
  await next.click()
  await expect(pie).toHaveText('Sin Registros')
  await next.click()
  await expect(pie.getByRole('row', { name: 'Recibido 3' })).toBeAttached()
  await expect.poll(isDrawn).toBe(true)
})

test('formatted text keeps its tables and styles, but nothing in it runs', async ({ page }) => {
  await page.goto('tests/pages/?Widgets')
  const text = page.getByRole('article')
  await expect(text.getByRole('cell')).toHaveCSS('text-align', 'center')
  await expect(text.getByRole('cell')).toHaveCSS('color', 'rgb(179, 38, 30)')
  await expect(text.getByText('Llámanos')).toHaveAttribute('href', 'tel:5512345678')
  // The click gives a handler left in the text its chance to run; the check after it looks for the
  // mark this would leave on window.
  await text.getByText('aquí').click()
  expect(await page.evaluate(() => 'harmed' in window)).toBe(false)
})

test('a field names the file chosen and takes no file of another kind', async ({ page }) => {
  await page.goto('tests/pages/?Widgets')
  const field = page.locator('label', { hasText: 'Seleccionar' })
  // Both rounds expect the same name: the first file is taken, and the picture must not replace
  // it. With an empty MIME type, only the file name tells the kinds apart.
  for (const name of ['clientes.csv', 'foto.png']) {
    const chooser = page.waitForEvent('filechooser')
    await field.click()
    await (await chooser).setFiles({ name, mimeType: '', buffer: Buffer.from('Ana') })
    await expect(field).toContainText('clientes.csv')
  }
})

test('a record names only documents that arrived; a refused one is sent again in place', async ({ page, sandbox }) => {
  await sandbox.login(page, 'owner')
  await page.goto('tests/pages/?Files')
  const documents = page.getByRole('link', { name: /^Descargar / })
  await expect(documents).toHaveCount(1)
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Agregar documentos' }).click()
  const pdf = { mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') }
  // Two files can be uploaded and the text file is refused with a message. One name has a second
  // dot, so its extension is not simply what follows the first.
  await (
    await chooser
  ).setFiles([
    { name: 'garantía.abril.pdf', ...pdf },
    { name: 'factura.pdf', ...pdf },
    { name: 'notas.txt', mimeType: 'text/plain', buffer: Buffer.from('…') },
  ])
  await expect(page.getByRole('dialog')).toContainText('Sólo archivos')
  await page.getByRole('button', { name: 'Ok' }).click()

  // Fails a single upload. Of the two files one arrives, giving 1 + 1 = 2 links, and the retry
  // brings the third.
  await page.route('**/upload?*', (route) => route.fulfill({ status: 500 }), { times: 1 })
  await page.getByRole('button', { name: 'Subir Archivos' }).click()
  const retry = page.getByRole('button', { name: /^Reintentar / })
  await expect(retry).toBeVisible()
  await expect(documents).toHaveCount(2)
  await retry.click()
  await expect(documents).toHaveCount(3)

  await page.getByRole('button', { name: 'Eliminar factura.pdf' }).click()
  await page.getByRole('button', { name: 'Aceptar' }).click()
  await expect(documents).toHaveCount(2)
  // Loading again shows that the deletion reached the server and not just the list on screen.
  await page.reload()
  await expect(documents).toHaveCount(2)
  const stored = await documents.last().getAttribute('href')
  expect(await (await page.request.get(stored!)).text()).toBe('%PDF-1.4')
})

test('a checklist is changed without losing the keys of its items', async ({ page, sandbox }) => {
  await sandbox.login(page, 'owner')
  await page.goto('tests/pages/?Files')
  await page.getByRole('button', { name: 'Editar plantilla' }).click()
  await expect(page.getByRole('switch', { name: 'Luces' })).toBeChecked()
  await page.getByRole('switch', { name: 'Todos' }).click()
  await page.getByRole('switch', { name: 'Radio' }).click()
  await page.getByRole('button', { name: 'Eliminar Tarjeta de circulación' }).click()
  await page.getByRole('button', { name: 'Guardar' }).click()
  const items = page.locator('main li')
  await expect(items).toHaveCount(28)
  // The text ends in the key of the item, which must stay as it was although another item was
  // removed.
  await expect(items.last()).toHaveText('Objetos de valor 1735689600000-1')
})

test('a SAT key is typed or found in the catalogue, and counts only with a unit', async ({ page, sandbox }) => {
  await sandbox.login(page, 'owner')
  await page.goto('tests/pages/?Files')
  await page.getByRole('button', { name: 'Clave SAT' }).click()
  const key = page.getByLabel('Clave del Producto o Servicio')
  const save = page.getByRole('button', { name: 'Guardar' })
  await key.fill('99999999')
  await expect(page.getByText('Esta clave no coincide con ninguna en el SAT')).toBeVisible()

  for (const level of ['División *', 'Grupo *', 'Clase *']) {
    await page.getByLabel(level, { exact: true }).click()
    await page.getByRole('option').first().click()
    // Waits until the list has gone; otherwise the next round could pick its first option from the
    // list that is still closing.
    await expect(page.getByRole('option')).toHaveCount(0)
  }
  await expect(key).toHaveValue(/^\d{6}00$/)
  const found = await key.inputValue()
  await expect(save).toBeDisabled()
  await page.getByRole('button', { name: 'Cambiar Unidad' }).click()
  await page.getByRole('cell', { name: 'Pieza' }).click()
  await expect(save).toBeEnabled()
  // Example with 12345600: seven digits, 1234560, disable saving although a unit is chosen, while
  // 12345677 is complete and can be saved without being picked from the catalogue.
  await key.fill(found.slice(0, 7))
  await expect(save).toBeDisabled()
  await key.fill(`${found.slice(0, 6)}77`)
  await save.click()
  await expect(page.locator('output')).toContainText(`"claveSat": "${found.slice(0, 6)}77"`)
})

test('one employee is chosen, and where there is none a new one is offered', async ({ page, sandbox }) => {
  await sandbox.login(page, 'owner')
  await page.goto('tests/pages/?Files')
  // Without the exact match, the button for the case without employees would be found as well.
  await page.getByRole('button', { name: 'Asignar', exact: true }).click()
  await page.getByLabel('Empleado', { exact: true }).click()
  await page.getByRole('option', { name: 'Luis Herrera' }).click()
  await page.getByRole('button', { name: 'Guardar' }).click()
  await expect(page.locator('output')).toHaveText('Luis Herrera')

  await page.getByRole('button', { name: 'Asignar sin empleados' }).click()
  await expect(page.getByRole('button', { name: 'Nuevo empleado' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Guardar' })).toBeDisabled()
})

test('a double tap sends the link of an order once, to the number typed', async ({ page, context, sandbox }) => {
  // Set on the context rather than the page, so that it also covers a chat opened in another tab.
  await context.route('https://chat.example/**', (route) => route.fulfill({ body: 'sent' }))
  const chats: string[] = []
  context.on('request', (request) => request.url().includes('chat.example') && chats.push(request.url()))
  const sent: unknown[] = []
  page.on('request', (request) => request.url().includes('sendServiceOrBudget') && sent.push(request.postDataJSON()))

  const id = sandbox.record('order3')
  await sandbox.login(page, 'owner')
  await page.goto(`./#/app/services/${id}/show`)
  await page.getByRole('button', { name: 'Enviar Orden Al Cliente' }).click()
  await page.getByRole('button', { name: 'Enviar a otro número' }).click()
  await expect(page.getByLabel('Celular')).toBeFocused()
  await page.keyboard.type('5512345678')
  await page.getByRole('button', { name: 'Enviar', exact: true }).dblclick()
  await expect(page.getByText('Orden de Servicio enviado con éxito!')).toBeVisible()
  const email = 'laura.cardenas@example.com'
  // Comparing the whole list proves that the double click sent one request. The ten digits typed
  // gain the prefix 52.
  expect(sent).toEqual([{ id, phone: '525512345678', isNewPhone: true, types: { email, sms: false }, type: 'service' }])
  await expect.poll(() => chats).toHaveLength(1)
  const { pathname, searchParams } = new URL(chats[0]!)
  expect([pathname, searchParams.get('phone')]).toEqual(['/send', '525512345678'])
  // The dot matches no line break, so the message must be a single line that ends with the link.
  expect(searchParams.get('text')).toMatch(
    /^Hola Laura, puedes dar seguimiento .* https:\/\/app\..*\/#\/seguimiento\/\w+$/,
  )
})

test('a customer reads what was found and what it costs, and nothing with the login of the device', async ({
  page,
  sandbox,
}) => {
  await sandbox.login(page, 'owner')
  const order = await sandbox.read<Service>(`services/${sandbox.record('full')}`)
  const calls: [string, string | undefined][] = []
  page.on('request', (request) => {
    // Keeps the path without its query: /api/Services/findByCode?code=x gives Services/findByCode.
    // Other addresses give no path and are skipped, as are downloads.
    const [, path] = request.url().match(/\/api\/([^?]+)/) ?? []
    if (path && !path.includes('/download/')) calls.push([path, request.headers().authorization])
  })
  await page.goto(`tests/pages/?Customer&code=${order.filesPrefix}`)
  await expect(page.getByText('Reparación aceptada').first()).toBeVisible()
  await expect(page.getByRole('img', { name: 'Firma de aceptación' })).toBeVisible()
  await page.getByRole('button', { name: /^INDICADORES/ }).click()
  await expect(page.getByText('Balatas a 2 mm')).toBeVisible()
  await expect(page.getByRole('button', { name: /TODO OK|Notas|Editar/ })).toHaveCount(0)
  // The device holds a login from the first step, yet the page makes a single call and sends no
  // authorization header with it.
  expect(calls).toEqual([['Services/findByCode', undefined]])
})
