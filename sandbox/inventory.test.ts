// @vitest-environment node
import { expect, test } from 'vitest'
import { demo } from './testing'

async function withPart() {
  const { as, accounts, world } = await demo()
  const owner = as('owner')
  const company = `/Companies/${accounts.owner!.id}`
  const fields = { name: 'Balata', sku: 'TEST-1', stock: 10, cost: 100 }
  const { body: part } = await owner('POST', `${company}/parts`, fields)
  const read = async () => (await owner('GET', `${company}/parts/${part.id}`)).body
  const movements = () => world.having('Kardex', 'partId', part.id).map((row) => [row.movementType, row.quantity])
  return { as, accounts, owner, company, part, read, movements }
}

test('a purchase admitted twice enters once, at the average cost', async () => {
  const { owner, company, part, read, movements } = await withPart()
  const sent = { partId: part.id, quantity: 10, purchasePrice: 200, isInTransit: true }
  const { body: entry } = await owner('POST', `${company}/stockentries`, sent)
  expect(await read()).toMatchObject({ stock: 10, averageCost: 100 })
  for (let time = 0; time < 2; time++) {
    await owner('PUT', `${company}/stockentries/${entry.id}`, { isInTransit: false })
    await owner('PUT', `${company}/stockentries/${entry.id}`, { isInTransit: true })
  }
  expect(await read()).toMatchObject({ stock: 20, averageCost: 150 })
  expect(movements()).toEqual([[4, 10]])
})

test('a transfer leaves one shelf and reaches the other once, however often it is sent and received', async () => {
  const { as, accounts, owner, company, part, read } = await withPart()
  const branch = accounts.branch!.id
  const places = { workshopSendId: accounts.owner!.id, workshopReceiveId: branch, filesPrefix: 'f0f0f0f0' }
  const { body: transfer } = await owner('POST', '/Transfers', { ...places, companyId: accounts.owner!.id })
  const line = { transferId: transfer.id, partId: part.id, name: 'Balata', sku: 'TEST-1', quantity: 4 }
  const { body: item } = await owner('POST', `${company}/transferItems`, line)
  for (let time = 0; time < 2; time++) {
    await owner('POST', `/Transfers/${transfer.id}/updateStock`, { parts: [{ ...item, willDiscount: true }] })
    await as('branch')('POST', '/Parts/updateBySKU', { data: { ...item, code: 'f0f0f0f0' } })
  }
  expect((await read()).stock).toBe(6)
  const filter = JSON.stringify({ where: { sku: 'TEST-1' } })
  const { body: received } = await as('branch')('GET', `/Companies/${branch}/parts?filter=${filter}`)
  expect(received).toMatchObject([{ stock: 4 }])
})

test('a form and a count set the stock and leave the difference in the kardex', async () => {
  const { owner, company, part, read, movements } = await withPart()
  await owner('PUT', `${company}/parts/${part.id}`, { stock: 7, updateKardex: true, brandString: 'Frenamax' })
  expect(await read()).toMatchObject({ stock: 7, partbrandId: expect.any(Number) })
  const { body: count } = await owner('POST', `${company}/productCounts`, { folio: '1' })
  const line = { productCountId: count.id, partId: part.id, quantity: 9, stock: 7 }
  await owner('POST', `${company}/productCountItems`, [line])
  await owner('POST', `/ProductCounts/${count.id}/adjust`, { id: count.id })
  expect(await read()).toMatchObject({ stock: 9 })
  // What was sold since then stays sold when the count is adjusted again.
  await owner('PUT', `${company}/parts/${part.id}`, { stock: 8, updateKardex: true })
  await owner('POST', `/ProductCounts/${count.id}/adjust`, { id: count.id })
  expect(await read()).toMatchObject({ stock: 8 })
  expect(movements()).toEqual([
    [8, 3],
    [7, 2],
    [8, 1],
  ])
})
