/*
 * Pins down how calls on the models become HTTP requests and how answers and failures come back.
 * The global fetch is a stub, reset before each test to answer with an empty list, and a test
 * queues one-off answers on top of that where it needs others. The logged-in user has account 8
 * while the data shown is that of account 5, so an address reveals which of the two a call took.
 * After the tables of requests come tokens, deletions, lists that fill later, failures, the time
 * limit and the renewed login. The last function exists for the type checker alone.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { onRefused, quietly, withToken } from './http'
import { Company } from './models/accounts'
import { Customer, Device } from './models/customers'
import { Brand, Vehicle } from './models/vehicles'
import { TokenStore } from './session'

const fetch = vi.fn<typeof globalThis.fetch>()
vi.stubGlobal('fetch', fetch)

beforeEach(() => {
  // The reset drops recorded calls and unused one-off answers, on which the checks of lastCall and
  // of no call at all depend. The answer is built inside the function because a Response body can
  // be read once.
  fetch.mockReset().mockImplementation(async () => Response.json([]))
  TokenStore.setUser('stored', 8)
  // Differs from the user's own account 8, so a relation called without an id must show 5 in its
  // address. Rows that expect 8 pass that id themselves.
  TokenStore.dataAccount = 5
})

/**
 * Fixed in UTC, so the filter holds 2024-05-06T07:08:09.000Z in any time zone; the milliseconds
 * come from the JSON form of a Date.
 */
const day = new Date('2024-05-06T07:08:09Z')

// The expected request doubles as the test's title, and a row without a body expects none to be
// sent. Some values are chosen for their edges: fk 0 is a real id and must reach the address,
// vehicleType '1' stays a quoted string in the filter, a list under filter repeats the parameter,
// and searchIn, being undefined, leaves no trace in the query.
test.each<[request: string, call: () => Promise<unknown>, body?: unknown]>([
  // Without an id a relation of the account is that of the account whose data is shown.
  ['GET /Companies/5/zones', () => Company.zones()],
  [
    'GET /Companies/3/customers?filter={"where":{"createdAt":{"gt":"2024-05-06T07:08:09.000Z"}},"limit":2}',
    () => Company.customers({ id: 3, filter: { where: { createdAt: { gt: day } }, limit: 2 } }),
  ],
  [
    'GET /Companies/5/customers/count?where={"deleted":false}',
    () => Company.customers.count({ where: { deleted: false } }),
  ],
  ['POST /Companies/5/zones', () => Company.zones.create({ name: 'Norte' }), { name: 'Norte' }],
  ['POST /Companies/5/zones', () => Company.zones.createMany([{ name: 'Sur' }]), [{ name: 'Sur' }]],
  // The record's own id does not move the request, and the customer read along with it stays here.
  [
    'PUT /Companies/5/vehicles/9',
    () => Company.vehicles.updateById({ fk: 9 }, { id: 9, year: null, customer: { id: 1 } as Customer }),
    { id: 9, year: null },
  ],
  ['DELETE /Companies/3/appUsers/0', () => Company.appUsers.destroyById({ id: 3, fk: 0 })],
  ['PUT /Companies/8/publicProfile', () => Company.publicProfile.update({ id: 8 }, { images: [] }), { images: [] }],
  [
    'GET /Brands/findOne?filter={"where":{"name":"Ford","vehicleType":"1"},"include":"subbrands"}',
    () => Brand.findOne({ filter: { where: { name: 'Ford', vehicleType: '1' }, include: 'subbrands' } }),
  ],
  ['PATCH /Companies/8', () => Company.updateAttributes({ id: 8 }, { modals: { a: true } }), { modals: { a: true } }],
  [
    'POST /Devices/upsertWithWhere?where={"deviceId":"x"}',
    () => Device.upsertWithWhere({ where: { deviceId: 'x' } }, { deviceId: 'x' }),
    { deviceId: 'x' },
  ],
  // The id of a lone body fills the address, or the query where the address has no place for it.
  ['POST /Companies/7/loginAs', () => Company.loginAs({ id: 7 }), { id: 7 }],
  [
    'POST /customers/sendServiceOrBudget?id=4',
    () => Customer.sendServiceOrBudget({ id: 4, type: 'appointment', types: { email: true } }),
    { id: 4, type: 'appointment', types: { email: true } },
  ],
  [
    'POST /Companies/5/editServiceStatus?fk=9',
    () => Company.editServiceStatus({ id: 5, fk: 9 }, { status: 3 }),
    { status: 3 },
  ],
  [
    'GET /Companies/5/findByString?type=part&filter=oil&filter=ñ&',
    () => Company.findByString({ id: 5, type: 'part', filter: ['oil', 'ñ&'], searchIn: undefined }),
  ],
])('%s', async (request, call, body) => {
  await call()
  const [url, options] = fetch.mock.lastCall!
  // The address is decoded so that the rows can show filters as plain JSON. The first space of the
  // expected text gives way to ' /api', turning 'GET /Companies/5/zones' into 'GET
  // /api/Companies/5/zones'.
  expect(`${options?.method} ${decodeURIComponent(String(url))}`).toBe(request.replace(' ', ' /api'))
  // Compares the JSON text, so the order of the fields matters; a missing body stays undefined on
  // both sides.
  expect(options?.body).toBe(body && JSON.stringify(body))
})

// JSON drops undefined fields, so { customerId: undefined } would travel as an empty condition and
// match records of any customer. The rows demand a refusal at each depth where this can hide:
// directly in where, inside an or list, and in the scope of an included relation. A missing id,
// undefined or null, is refused likewise, unlike the fk of 0 in the table above.
test.each<[name: string, call: () => Promise<unknown>]>([
  ['a change without its record', () => Company.vehicles.updateById({ fk: undefined }, { deleted: true })],
  ['a removal without its record', () => Company.appUsers.destroyById({ fk: null })],
  ['a change of no account', () => Company.updateAttributes({ id: undefined }, { password: 'secret' })],
  ['a condition without a value', () => Vehicle.find({ filter: { where: { customerId: undefined } } })],
  ['one inside a list', () => Company.customers.count({ where: { or: [{ id: 1 }, { id: undefined }] } })],
  [
    'one for included records',
    () =>
      Company.customers({
        filter: { include: ['stores', { relation: 'vehicles', scope: { where: { storeId: undefined } } }] },
      }),
  ],
])('%s is not sent', async (_, call) => {
  // The status 400 is made on this side, as the next check shows that fetch was not reached.
  await expect(call()).rejects.toMatchObject({ status: 400 })
  expect(fetch).not.toHaveBeenCalled()
})

test('a lent token wins over the stored one, for the requests it was lent to', async () => {
  // Both calls start before either is answered, so the second would pick up the lent token if that
  // were simply put in the place of the stored one. Array elements are evaluated in order, which
  // fixes the order of the two tokens expected below.
  await Promise.all([
    withToken('lent', () => Company.updateAttributes({ id: 2 }, { password: 'new' })),
    Company.zones(),
  ])
  // Headers accepts the different forms that headers can take and looks the name up regardless of
  // case.
  const tokens = fetch.mock.calls.map(([, options]) => new Headers(options?.headers).get('authorization'))
  expect(tokens).toEqual(['lent', 'stored'])
})

test('a deletion of what is gone already is done; one that is refused is not', async () => {
  // One-off answers are used in the order they are queued: the first deletion gets the 404 and the
  // second the 500.
  fetch
    .mockResolvedValueOnce(Response.json({}, { status: 404 }))
    .mockResolvedValueOnce(Response.json({}, { status: 500 }))
  // Passes by not throwing: with a 404 the record is absent, which is what the deletion was to
  // achieve.
  await Company.notes.destroyById({ fk: 9 })
  await expect(Company.notes.destroyById({ fk: 9 })).rejects.toMatchObject({ status: 500 })
})

test('a kept list fills in place; one whose read fails just stays empty', async () => {
  // The failure is queued first and so belongs to lost; the list with id 1 goes to zones.
  fetch.mockResolvedValueOnce(Response.json({}, { status: 500 })).mockResolvedValueOnce(Response.json([{ id: 1 }]))
  // Takes result without awaiting the call. The failed read must not surface as an unhandled
  // rejection either, since vitest fails a run for those.
  const lost = Company.zones().result
  const zones = Company.zones().result
  expect(zones).toEqual([])
  // The same array that was empty a moment ago must receive the record, so code that already holds
  // it sees the data without asking again.
  await vi.waitFor(() => expect(zones).toEqual([{ id: 1 }]))
  // Checked after the second answer has arrived, which gives the earlier failure time to have had
  // an effect.
  expect(lost).toEqual([])
})

// The expected status tells the failures apart: that of the server with its own message, 0 when no
// answer came, and 200 for a page that is not JSON. The last one must fail despite its successful
// status, with the text received as the message.
test.each<[name: string, answer: () => Promise<Response>, status: number, message: string]>([
  ['a refusal', async () => Response.json({ error: { status: 422, message: 'Taken' } }, { status: 422 }), 422, 'Taken'],
  ['no connection', () => Promise.reject(new TypeError('offline')), 0, 'The server cannot be reached'],
  ['a page in place of an answer', async () => new Response('<html>'), 200, '<html>'],
])('%s fails, and the application hears of it first', async (_, answer, status, message) => {
  const refused = vi.fn()
  // Registered before the call, because the handler has to hear of the failure by the time the
  // caller's promise rejects. beforeEach does not touch it.
  onRefused(refused)
  fetch.mockImplementationOnce(answer)
  await expect(Company.create({ email: 'a@b.mx' })).rejects.toMatchObject({ status, message })
  // Once for each kind of failure, including those that have nothing to do with the login.
  expect(refused).toHaveBeenCalledOnce()
})

test('a call is given up after a minute without any sign of life, but not for being long', async () => {
  // Must precede the stream and the calls, so that their timers run on the simulated clock.
  vi.useFakeTimers()
  const pieces = ['[{"id"', ':1}', ']']
  const slow = new ReadableStream<Uint8Array>({
    async pull(stream) {
      // Each wait of 50 seconds stays below the limit of a minute, but three pieces and the
      // closing take 200 seconds together. The call survives only if the limit starts anew with
      // each piece that arrives.
      await new Promise((resolve) => setTimeout(resolve, 50_000))
      const piece = pieces.shift()
      if (piece) stream.enqueue(new TextEncoder().encode(piece))
      else stream.close()
    },
  })
  fetch.mockResolvedValueOnce(new Response(slow))
  const long = Company.zones()
  // Leaves room beyond the 200 seconds the stream needs. The asynchronous variant also lets
  // promises settle between timers, without which the next piece would not be requested.
  await vi.advanceTimersByTimeAsync(300_000)
  expect(await long).toEqual([{ id: 1 }])

  // Stands for a server that stays silent: the promise settles only when the caller aborts through
  // the signal, so the time limit has to act on the request itself.
  fetch.mockImplementationOnce(
    (_, options) => new Promise((_, reject) => options!.signal!.addEventListener('abort', () => reject(new Error()))),
  )
  // The expectation is attached before the clock moves, so the rejection finds a handler when it
  // comes. Status 0 is the same as for a lost connection.
  const silent = expect(Company.zones()).rejects.toMatchObject({ status: 0 })
  await vi.advanceTimersByTimeAsync(60_000)
  await silent
  // Gives the real clock back to the tests that follow.
  vi.useRealTimers()
})

test('a request refused for its token is sent again once there is a new login', async () => {
  // Plays a login that succeeds: it stores another token and answers true, upon which the refused
  // request is repeated.
  const renew = vi.fn(async () => {
    TokenStore.setUser('new', 8)
    return true
  })
  onRefused(renew)
  // Queues a single 401. The repeated request then meets the standing answer from beforeEach, an
  // empty list.
  const refused = () => fetch.mockResolvedValueOnce(Response.json({}, { status: 401 }))
  refused()
  // The caller sees just the result of the second attempt and learns nothing of the 401.
  expect(await Company.zones()).toEqual([])
  // The headers have to be built again for the repetition; reusing those of the first attempt
  // would send the token 'stored' once more.
  expect(fetch.mock.lastCall![1]!.headers).toMatchObject({ authorization: 'new' })

  refused()
  // Inside quietly the 401 goes straight to the caller, with no new login and no second attempt.
  await expect(quietly(() => Company.current())).rejects.toMatchObject({ status: 401 })
  // Counts over both halves of the test: the one call stems from the zones, so the quiet request
  // added none.
  expect(renew).toHaveBeenCalledOnce()
})

/** Never run: the type check fails as soon as one of these lines compiles. */
export const misspelt = () => [
  // @ts-expect-error a relation
  Company.vehicle(),
  // @ts-expect-error a relation to include
  Vehicle.findById({ id: 1, filter: { include: 'custommer' } }),
  // @ts-expect-error a field to change
  Company.vehicles.updateById({ fk: 1 }, { plate: '' }),
  // @ts-expect-error a field in a condition for included records
  Company.customers({ filter: { include: { relation: 'vehicles', scope: { where: { plate: '' } } } } }),
  // @ts-expect-error a field of an operation
  Customer.getCustomerBalance({ customerId: 1 }),
  // @ts-expect-error a field of an answer
  Company.zones().result[0]?.nam,
]
