// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import type { PartLine, Repair } from '../api/models/services'
import { filesInMemory } from './files'
import { createServer } from './server'
import { demo } from './testing'

/**
 * These four are set anew before each test, so no stock, number or event carries over from one to
 * the next.
 */
let sandbox: Awaited<ReturnType<typeof demo>>
let workshop: number
let oil: number
let events: unknown[]

beforeEach(async () => {
  sandbox = await demo()
  events = []
  // Replaces the real broadcast, so that tests can check which events went out and how often.
  sandbox.world.emit = (topic, payload) => events.push([topic, payload])
  workshop = sandbox.accounts.owner!.id
  // The 10 units are the starting point of every stock figure below. The workshop has to be known
  // first, as the path contains it.
  oil = (await call('POST', `/Companies/${workshop}/parts`, { name: 'Aceite', stock: 10 })).id
})

/** What the server answers to the workshop, or to somebody else. */
async function call(
  method: 'GET' | 'POST' | 'PUT',
  path: string,
  sent?: object,
  account: string | undefined = 'owner',
) {
  // Pass '' to call as somebody outside the workshop; undefined would bring back the default
  // owner.
  const { status, body } = await sandbox.as(account)(method, path, sent)
  // Checked here for every request, with the answer as the message, so a test stops at the call
  // that failed.
  expect(status, JSON.stringify(body)).toBe(200)
  return body
}
const orders = () => `/Companies/${workshop}/services`
/**
 * Reads the order again after saving, because the tests want what is stored and computed, not the
 * reply to the PUT.
 */
async function save(id: number, changes: object) {
  await call('PUT', `${orders()}/${id}`, changes)
  return call('GET', `${orders()}/${id}`)
}
const stock = () => sandbox.world.get('Part', oil)!.stock
/**
 * Pairs of movement type and quantity. In the tests below types 1 and 2 take parts out, for a
 * repair and for a sale, and type 6 brings them back.
 */
const kardex = () => sandbox.world.having('Kardex', 'partId', oil).map((row) => [row.movementType, row.quantity])

/**
 * A function, because oil is known only once beforeEach has run. The rag has no partId and
 * therefore moves no stock.
 */
const parts = (): PartLine[] => [
  { name: 'Aceite', partId: oil, quantity: 4 },
  { name: 'Trapo', quantity: 1 },
]
/** An order with one repair; the repair comes back the way the screens read it. */
async function order(fields: object = {}) {
  const { id } = await call('POST', orders(), { orderType: 1, ...fields })
  await call('POST', `/Services/${id}/servicePackages`, {
    name: 'Servicio',
    price: 500,
    companyId: workshop,
    parts: parts(),
    masters: [{ description: 'Cambio de aceite', employeeId: 7 }],
  })
  return id as number
}
const repairOf = async (id: number): Promise<Repair> =>
  (await call('GET', `${orders()}/${id}?filter={"include":"servicePackages"}`)).servicePackages[0]
const updateStock = (id: number, body: object, as?: string) => call('POST', `/Services/${id}/updateStock`, body, as)
/**
 * The order is authorised first, then its repair is sent back as approved, the two requests a
 * screen would make. No parts move through this alone.
 */
async function authorise(id: number) {
  await save(id, { authorized: true })
  const repair = await repairOf(id)
  await updateStock(id, { servicePackages: [{ ...repair, toEdit: true, customerApproval: true }] })
}
/**
 * Asks for every line to go back to stock, whether or not it was taken; the server has to work out
 * what is really owed.
 */
async function cancel(id: number) {
  const repair = await repairOf(id)
  const lines = repair.parts!.map((line) => ({ ...line, returnToInventory: true }))
  await updateStock(id, { servicePackages: [{ ...repair, parts: lines, toCancel: true }] })
}
const taken = (lines: PartLine[]) => ({ parts: lines.map((line) => ({ ...line, willDiscount: true })) })

test('an order takes its parts each time it is asked to, and gives back what it took, never more', async () => {
  const id = await order()
  await authorise(id)
  // Nothing has been taken yet, so this cancellation returns nothing and the stock stays at 10.
  await cancel(id)
  expect(stock()).toBe(10)

  const { parts: lines = [] } = await repairOf(id)
  await updateStock(id, taken(lines))
  expect(stock()).toBe(6)
  // A colleague's screen still shows the order as it was before the authorisation.
  await updateStock(id, taken(parts()))
  expect(stock()).toBe(2)

  // Two takes of 4 are outstanding. Each cancellation returns one of them, 2 to 6 and 6 to 10, and
  // the third finds nothing left.
  for (const units of [6, 10, 10]) {
    await cancel(id)
    expect(stock()).toBe(units)
  }
  expect(kardex()).toEqual([
    [1, 4],
    [1, 4],
    [6, 4],
    [6, 4],
  ])
})

test('the board finishes an order that nobody has authorised: its parts leave then, not when that follows', async () => {
  const id = await order()
  await save(id, { status: 3, finishedAt: '2026-01-02T10:00:00.000Z' })
  await updateStock(id, taken(parts()))
  await authorise(id)
  // 10 - 4 from the request above; authorising afterwards must not take the 4 again.
  expect(stock()).toBe(6)
})

test('a sale takes its parts when it is delivered, and its edits move none', async () => {
  const { id } = await call('POST', orders(), { serviceType: 1, finishedAt: '2026-01-02T10:00:00.000Z' })
  const [line] = await call('POST', `/Companies/${workshop}/serviceParts`, [{ ...parts()[0], serviceId: id }])
  await call('PUT', `/Companies/${workshop}/serviceParts/${line.id}`, { quantity: 3 })
  // Neither adding the line nor changing its quantity from 4 to 3 has touched the stock.
  expect(stock()).toBe(10)
  await updateStock(id, taken([{ ...line, quantity: 3 }]))
  expect(stock()).toBe(7)
  // This line still says 4, as it was before the edit, but 3 come back because 3 were taken.
  await updateStock(id, { parts: [{ ...line, willDiscount: true, returnToInventory: true }] })
  expect(kardex()).toEqual([
    [2, 3],
    [6, 3],
  ])
})

test('lines are the same ones in the repair and as records, and once the order is finished they move at once', async () => {
  const id = await order()
  // Read before the authorisation on purpose: sending this older copy again below must not
  // duplicate the lines, so two records are expected.
  const quoted = await repairOf(id)
  await authorise(id)
  await updateStock(id, { servicePackages: [{ ...quoted, toEdit: true, customerApproval: true }] })
  const repair = await repairOf(id)
  const records = await call('GET', `/Services/${id}/serviceParts`)
  expect(records).toHaveLength(2)
  expect(repair.parts).toEqual(records)
  expect(await call('GET', `/Services/${id}/serviceMasters`)).toEqual(repair.masters)

  await updateStock(id, taken(records))
  const [oilLine, rag] = repair.parts!
  // The oil goes from 4 to 6 and one more unit comes as a new line, while the rag is deleted.
  const edited = [
    { ...oilLine, quantity: 6, toEdit: true },
    { ...rag, toEdit: true, toDelete: true },
    { name: 'Aceite', partId: oil, quantity: 1 },
  ]
  const masters = [{ ...repair.masters![0], description: 'Cambio de aceite y filtro', status: 4, toEdit: true }]
  await updateStock(id, {
    servicePackages: [{ ...repair, parts: edited, masters, toEdit: true, customerApproval: true }],
  })
  const after = await repairOf(id)
  // The edited line keeps its id, the new one gets its own, and the deleted rag is gone.
  expect(after.parts!.map((line) => [line.id === oilLine!.id, line.quantity])).toEqual([
    [true, 6],
    [false, 1],
  ])
  // The description sent comes back as the name too, and the status 4 that was sent is not taken
  // over.
  expect(after.masters).toMatchObject([{ id: repair.masters![0]!.id, name: 'Cambio de aceite y filtro', status: 1 }])
  // 10 - 4 when taken, then 2 for the larger quantity and 1 for the new line.
  expect(stock()).toBe(3)

  // Just the first line asks to be returned, so 3 + 6 = 9 and the single unit of the other line
  // stays out.
  const removed = after.parts!.map((line, at) => ({ ...line, toDelete: true, returnToInventory: at === 0 }))
  await updateStock(id, { servicePackages: [{ ...after, parts: removed, toDelete: true }] })
  expect(stock()).toBe(9)
  expect(await call('GET', `/Services/${id}/serviceParts`)).toEqual([])
})

test('the customer answers a quote once; what the repairs hold is not theirs to change', async () => {
  const { id: customerId } = await call('POST', `/Companies/${workshop}/customers`, { name: 'Ana', credit: 30 })
  // Gives the workshop a last order number. The quote below has none and receives the next, OT-42,
  // when it is approved.
  await call('POST', orders(), { no_order: 'OT-0041' })
  const id = await order({ customerId, status: -1, filesPrefix: 'abcd1234' })
  // A second repair, which the customer will reject while approving the first.
  const refused = await call('POST', `/Services/${id}/servicePackages`, { companyId: workshop, parts: parts() })
  // An internal note, which the public answer must leave out: notes is expected to be empty.
  await call('POST', '/Notes', { serviceId: id, text: 'Para el taller', isInternal: true })
  const seen = await call('POST', '/Services/findByCode', { code: 'abcd1234' }, '')
  expect(seen).toMatchObject({ id, customer: { name: 'Ana' }, notes: [] })

  const [repair] = seen.servicePackages
  const yes = { id, authorized: true, price: 580, packsAprroved: [repair.id], packsRejected: [refused.id] }
  // The second answer tries to withdraw and to lower the price. It gets the first answer back, and
  // the checks below still find 580, a single event and a single promissory note.
  for (const answer of [yes, { ...yes, authorized: false, price: 1 }])
    expect(await call('POST', '/Services/updateStatus', answer, '')).toEqual({ authorized: true })
  const answered = { authorized: true, price: 580, status: -1, no_order: 'OT-42', budgetStatus: 2 }
  expect(await call('GET', `${orders()}/${id}`)).toMatchObject(answered)
  expect(events).toEqual([[`/Service/${workshop}/POST`, { authorized: true, serviceId: id }]])
  expect(await call('GET', `/Services/${id}/promissoryNotes`)).toMatchObject([
    { amount: 580, days: 30, personId: customerId },
  ])

  // A visitor sends 9 units in every place that takes lines: loose, in the approved repair, in the
  // rejected one and in a repair without id.
  const forged = taken([{ name: 'Aceite', partId: oil, quantity: 9 }]).parts
  const packages = [repair, refused].map((one) => ({ ...one, parts: forged, toEdit: true, customerApproval: true }))
  await updateStock(id, { parts: forged, servicePackages: [...packages, { parts: forged }] }, '')
  // The array must match in length too, so exactly the two original lines are left, those of the
  // approved repair.
  expect(await call('GET', `/Services/${id}/serviceParts`)).toMatchObject(parts())
  expect(stock()).toBe(10)
})

test.each([
  ['on the detail', { status: 3 }, true],
  ['by a quote dropped there', { status: 3, authorized: true }, false],
  ['never by a sale', { status: 3, serviceType: 1 }, false],
])('an order is finished when it reaches that status: %s', async (_, changes, finished) => {
  const { id } = await call('POST', orders(), {})
  const { finishedAt, statusHistory } = await save(id, changes)
  // Just the first case gets a finishedAt: an authorised quote and a sale may reach status 3
  // without one. The status history gains its entry in all three.
  expect(Boolean(finishedAt)).toBe(finished)
  expect(statusHistory).toMatchObject([{ id: 3 }])
})

test('a task follows its employee and counts the minutes in process', async () => {
  const tasks = `/Companies/${workshop}/serviceTasks`
  const { id, status } = await call('POST', tasks, { description: 'Afinación' })
  expect(status).toBe(0)
  // Assigning an employee moves the task from 0 to 1, even though the request itself says 0.
  expect(await call('PUT', `${tasks}/${id}`, { employeeId: 7, status: 0 })).toMatchObject({ status: 1 })
  // The clock is set by hand, so that status 2 starts at 10:00, status 3 follows at 10:45, and the
  // difference is exactly 45 minutes.
  sandbox.world.setNow(new Date('2026-01-02T10:00:00Z'))
  await call('PUT', `${tasks}/${id}`, { status: 2 })
  sandbox.world.setNow(new Date('2026-01-02T10:45:00Z'))
  expect(await call('PUT', `${tasks}/${id}`, { status: 3, updateStatusTime: true })).toMatchObject({
    workedMinutes: 45,
  })
  // Taking the employee away does not send a task back once it has reached status 3.
  expect(await call('PUT', `${tasks}/${id}`, { employeeId: null })).toMatchObject({ status: 3 })
  expect(events.at(-1)).toEqual([`/ServiceTask/${id}/PUT`, { status: 3 }])
})

test('invoice, survey, quality sheet and documents of an order', async () => {
  const { id } = await call('POST', orders(), { no_order: 'OT-7', filesPrefix: 'abcd1234' })
  const { uuid } = await call('POST', `/Services/${id}/createBill`, { id, params: { num_order: 7 } })
  // Cancelling goes by the uuid of the invoice, not by the id of the order.
  expect(await call('POST', `/Services/${uuid}/cancelBill`, { id: uuid })).toMatchObject({ uuid, cancelled: true })
  await call('POST', '/Services/abcd1234/createSurvey', { qualification: 5 }, '')
  // A second survey for the same code; the check below expects the 5 of the first one.
  await call('POST', '/Services/abcd1234/createSurvey', { qualification: 1 }, '')
  await call('POST', '/Services/saveAndSendQA', { id, receptionChecklist: { qa: { unidad_limpia: true } } })
  expect(await call('GET', `${orders()}/${id}`)).toMatchObject({
    sat_status: 'cancelada',
    survey: { qualification: 5 },
    receptionChecklist: { qa: { unidad_limpia: true }, qaSaved: true },
  })
  // A server of its own over the same world, since call returns just the parsed body and here the
  // headers and the raw PDF matter. The token travels in the address, the way a document opened by
  // its link sends it.
  const server = await createServer(sandbox.world, filesInMemory())
  const { token } = sandbox.accounts.owner!
  const document = await server.inject(`/api/Services/order/pdf?id=${id}&type=customer&access_token=${token}`)
  expect(document.headers['content-type']).toBe('application/pdf')
  // The s flag lets the dot cross line breaks, as the order number stands lines below the PDF
  // header.
  expect(document.body).toMatch(/^%PDF-.*OT-7/s)
})
