// @vitest-environment node
import { expect, test } from 'vitest'
import { demo } from './testing'

test('filters pick, order, trim and bring records along, down to the second relation', async () => {
  const { as, accounts } = await demo()
  const owner = as('owner')
  const company = `/Companies/${accounts.owner!.id}`
  // The credit goes out as text and must come back as the number 15, since records.ts converts
  // digits in the fields it lists as codes.
  const { body: customer } = await owner('POST', `${company}/customers`, { name: 'Zoila Prueba', credit: '15' })
  await owner('POST', `${company}/vehicles`, [
    { customerId: `${customer.id}`, plates: 'AAA-1', year: 2010 },
    { customerId: customer.id, plates: 'BBB-2', year: 2020 },
    { customerId: customer.id, plates: 'CCC-3', year: 2021, color: 'rojo' },
  ])
  const read = async (filter: object) =>
    (await owner('GET', `${company}/customers?filter=${encodeURIComponent(JSON.stringify(filter))}`)).body

  // Uses each part of a scope at once: gt drops the vehicle of 2010, and the descending order puts
  // CCC-3 of 2021 before BBB-2 of 2020.
  const vehicles = {
    relation: 'vehicles',
    scope: { where: { year: { gt: 2010 } }, order: 'year DESC', fields: { plates: true }, include: 'company' },
  }
  // The pattern is in lower case and the name is not, so this also covers matching without regard
  // to case.
  const [found] = await read({ where: { name: { like: '%prueba%' }, deleted: false }, include: [vehicles] })
  expect(found).toMatchObject({ credit: 15, vehicles: [{ plates: 'CCC-3' }, { plates: 'BBB-2' }] })
  // The exact keys show that fields removes even the id, while the included company stays although
  // fields does not name it.
  expect(Object.keys(found.vehicles[0])).toEqual(['plates', 'company'])

  // The customer is added to each condition so that vehicles from the demo data cannot slip into
  // the expected plates. No order is given, so the plates come by id, in the order they were
  // created.
  const plates = async (where: object) =>
    (
      await owner(
        'GET',
        `${company}/vehicles?filter=${JSON.stringify({ where: { ...where, customerId: customer.id } })}`,
      )
    ).body.map((vehicle: { plates: string }) => vehicle.plates)
  // The first two rows rest on missing colors: they differ from "rojo" and equal null. The row
  // with year neq "2010" shows that text and number compare as equal, which leaves BBB-2 alone
  // below 2021.
  for (const [where, expected] of [
    [{ color: { neq: 'rojo' } }, ['AAA-1', 'BBB-2']],
    [{ color: null }, ['AAA-1', 'BBB-2']],
    [{ or: [{ year: 2010 }, { plates: { like: 'ccc-3' } }] }, ['AAA-1', 'CCC-3']],
    [{ and: [{ year: { lt: 2021 } }, { year: { neq: '2010' } }] }, ['BBB-2']],
    [{ plates: { nlike: '%-2' } }, ['AAA-1', 'CCC-3']],
  ] as const)
    expect(await plates(where), JSON.stringify(where)).toEqual(expected)

  // Also where there is no record that it could be tried on.
  for (const filter of [
    { where: { year: { regexp: '.' } } },
    { where: { or: { year: 2010 } } },
    { include: 'wheels' },
    { include: { relation: 'customer', scope: { include: ['wheels'] } } },
  ]) {
    // Matching alone would never meet the bad operator without a record, so the 400 has to come
    // from the check made beforehand. The last filter hides its unknown relation inside a scope
    // and so needs the check to descend.
    const path = `/Companies/${accounts.empty!.id}/vehicles?filter=${JSON.stringify(filter)}`
    expect((await as('empty')('GET', path)).status, path).toBe(400)
  }
})

test('nobody reads another workshop, and only visitors of the open calls come without a login', async () => {
  const { as, accounts, records } = await demo()
  const company = `/Companies/${accounts.owner!.id}`
  // The calls run at once, but Promise.all keeps their order, so each status below stands at the
  // position of its call. The calls must therefore not depend on one another.
  const statuses = async (...calls: [string | undefined, 'GET' | 'POST' | 'DELETE', string, unknown?][]) =>
    Promise.all(calls.map(async ([account, method, path, body]) => (await as(account)(method, path, body)).status))
  // No login gives 401 and the company path of another group 403, while a single record of another
  // group gives 404, as if it did not exist. The 422 at the end is for an email already taken,
  // which upper case does not hide.
  expect(
    await statuses(
      [undefined, 'GET', `${company}/services`],
      ['inventory', 'GET', `${company}/services`],
      ['inventory', 'POST', `${company}/bills`],
      ['inventory', 'POST', '/Transfers', { companyId: accounts.owner!.id }],
      ['inventory', 'GET', `/Services/${records.order0}`],
      ['inventory', 'POST', '/customers/sendServiceOrBudget', { id: records.order0, type: 'service' }],
      ['owner', 'DELETE', `${company}/services`],
      ['owner', 'GET', `${company}/nothing`],
      ['owner', 'GET', `/Companies/${accounts.counter!.id}/services`],
      [undefined, 'DELETE', '/containers/dorurezizuzoruzado/files/firma-ana'],
      [undefined, 'GET', '/containers/dorurezizuzoruzado/download/firma-ana'],
      [undefined, 'POST', '/Prospects', { name: 'Eva' }],
      [undefined, 'POST', '/Companies/login', { username: 'taller', password: 'wrong' }],
      [undefined, 'POST', '/Companies', { email: accounts.owner!.email.toUpperCase(), password: 'x' }],
    ),
  ).toEqual([401, 403, 403, 403, 404, 404, 400, 404, 404, 401, 200, 200, 401, 422])
})

test('pages may ask for nothing but what their screens need', async () => {
  const { app, accounts } = await demo()
  const { id, token: authorization } = accounts.owner!
  // Each path is tried under both prefixes. Under /api the expected status is the one in the row;
  // under /sandbox/api the same reads are all answered, and the DELETE gets 404 instead of 403.
  // One relation too many, here kardexes, is enough to refuse a whole filter.
  for (const [method, path, status] of [
    ['GET', 'parts', 200],
    ['GET', 'parts/count', 200],
    ['GET', 'serviceParts', 403],
    ['DELETE', 'parts/1', 403],
    ['GET', 'services?filter={"include":"payments"}', 200],
    ['GET', 'services?filter={"include":["payments","kardexes"]}', 403],
  ] as const)
    for (const [address, expected] of [
      ['/api', status],
      ['/sandbox/api', method === 'DELETE' ? 404 : 200],
    ] as const) {
      const url = `${address}/Companies/${id}/${path}`
      expect((await app.inject({ method, url, headers: { authorization } })).statusCode, url).toBe(expected)
    }
})

// Any port and any subdomain of localhost will do, but "localhost.example" merely starts with the
// name and is refused. Browsers send the text "null" for pages without an origin of their own,
// such as sandboxed frames.
test.each([
  ['http://localhost:5173', 200],
  ['http://127.0.0.1:4173', 200],
  ['http://vendra.localhost:5173', 200],
  ['https://localhost.example', 403],
  ['null', 403],
])('a page of %s is answered with %i', async (origin, status) => {
  const { app } = await demo()
  // A read is refused just like a change, so another page can neither see nor clear the outbox.
  for (const method of ['GET', 'DELETE'] as const)
    expect((await app.inject({ method, url: '/sandbox/outbox', headers: { origin } })).statusCode).toBe(status)
})

test('a password link works once, for its own account', async () => {
  const { as, accounts, world } = await demo()
  const { id, email } = accounts.owner!
  await as()('POST', '/Companies/forgotPassword', { email })
  // The links are keyed by their token, and the request above left exactly one to take.
  const [token] = Object.keys(world.links)
  expect(world.outbox).toMatchObject([{ kind: 'reset', to: email, link: `/#/resetPassword/${id}/${token}` }])
  const change = (account: number, password: string) =>
    as(undefined, token)('PATCH', `/Companies/${account}`, { password, name: 'Intruso' })
  const statuses = []
  // One after the other, because the order is the point: the try on another account fails without
  // using up the link, the second try uses it, and the third finds it spent.
  for (const account of [accounts.inventory!.id, id, id]) statuses.push((await change(account, 'nueva1')).status)
  expect(statuses).toEqual([401, 200, 401])
  // The login proves that the new password took hold. The name sent along with it must have been
  // ignored, as a link allows a change of password and no more.
  expect((await as()('POST', '/Companies/login', { email, password: 'nueva1' })).body.user.name).not.toBe('Intruso')
})

test('a call that another answer was ordered for has no effect, on files too', async () => {
  const { as, world } = await demo()
  const container = '/containers/dorurezizuzoruzado'
  const calls = [
    ['DELETE', `${container}/files/firma-ana`],
    ['POST', `${container}/upload`],
    ['GET', `${container}/download/firma-ana`],
  ] as const
  // One answer is ordered for each method, and the wildcard covers all three paths.
  for (const [method] of calls) world.ordered.push({ method, path: '/containers/*', status: 503 })
  for (const [method, path] of calls) expect((await as('owner')(method, path)).status).toBe(503)
  // The 200 shows two things: the refused DELETE left the file in place, and the answer ordered
  // for GET was used up by the call before.
  expect((await as()('GET', `${container}/download/firma-ana`)).status).toBe(200)
})

test('a workshop filled with copies of its orders answers them all, each with its own lines and payments', async () => {
  const { app, as, accounts } = await demo()
  // Fills the workshop through the same app, so the orders read below come from the copying and
  // not from a fixture.
  await app.inject({ method: 'POST', url: '/sandbox/orders', payload: { account: 'owner', count: 100 } })
  const lines = { relation: 'servicePackages', scope: { include: 'packageParts' } }
  const filter = { where: { serviceType: 0 }, include: ['payments', lines] }
  const path = `/Companies/${accounts.owner!.id}/services?filter=${JSON.stringify(filter)}`
  const { body: orders } = await as('owner')('GET', path)
  expect(orders).toHaveLength(100)
  for (const order of orders) {
    const paid = order.payments.reduce((sum: number, { amount }: { amount: number }) => sum + amount, 0)
    // Sums of decimal amounts can be off by a tiny fraction, so exact equality would be too
    // strict.
    expect(order.payed).toBeCloseTo(paid)
    // The parts are held twice, as a list inside the package and as records of their own. A copy
    // that still pointed to the lines of its original would make the two differ. Packages without
    // part records are passed over.
    for (const { parts, packageParts } of order.servicePackages)
      if (packageParts.length) expect(parts).toEqual(packageParts)
  }
})

test('the clock starts where a reset puts it, and at the present without a word', async () => {
  const { app, world } = await demo()
  const reset = (payload: object) => app.inject({ method: 'POST', url: '/sandbox/reset', payload })
  await reset({ now: '2025-06-10T12:00:00Z' })
  // The pattern stops at the minute because the clock may have moved on a little since the reset.
  expect(world.now().toISOString()).toMatch(/^2025-06-10T12:00/)
  await reset({})
  // Leaves a second for the time that passes between the reset and the comparison.
  expect(Math.abs(+world.now() - Date.now())).toBeLessThan(1000)
})
