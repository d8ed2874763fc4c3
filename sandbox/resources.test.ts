// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import { setUrlBase } from '../api/http'
import { Company } from '../api/models/accounts'
import { CompaniesCustomers, CustomerApp, Device } from '../api/models/customers'
import { Note } from '../api/models/messages'
import { Vehicle } from '../api/models/vehicles'
import { TokenStore } from '../api/session'
import { demo } from './testing'

let server: Awaited<ReturnType<typeof demo>>
let owner: number
beforeAll(async () => {
  server = await demo()
  const { id, token } = server.accounts.owner!
  owner = id
  TokenStore.setUser(token, id)
  setUrlBase(`${await server.app.listen({ port: 0, host: '127.0.0.1' })}/sandbox/api`)
})
afterAll(() => server.app.close())

test('the four kinds of relations reach the records they name', async () => {
  const { ana, anaCar } = server.records

  const { id: fk } = await Company.vehicles.create({ customerId: ana, plates: 'ABC-1' })
  expect(await Company.vehicles.updateById({ fk }, { color: 'Rojo' })).toMatchObject({ plates: 'ABC-1', color: 'Rojo' })
  expect(await Company.vehicles.count({ where: { plates: 'ABC-1' } })).toEqual({ count: 1 })
  await Company.vehicles.destroyById({ fk })
  await expect(Company.vehicles.findById({ fk })).rejects.toMatchObject({ status: 404 })

  const { id: customerId } = await Company.customers.create({ name: 'Eva' })
  expect(await Company.customers({ filter: { where: { id: customerId } } })).toMatchObject([{ name: 'Eva' }])
  const links = await CompaniesCustomers.find({ filter: { where: { customerId } } })
  expect(links).toMatchObject([{ companyId: owner, customerId }])

  const { companyName } = await Company.publicProfile()
  expect(await Company.publicProfile.update({ images: ['patio'] })).toMatchObject({ companyName, images: ['patio'] })

  expect(await Vehicle.customer({ id: anaCar })).toMatchObject({ id: ana })
})

test('every form of request is understood', async () => {
  const { anaCar, order3 } = server.records
  const phone = { companyId: owner, deviceId: '0042' }
  const { id } = await Device.upsertWithWhere({ where: phone }, phone)
  expect(await Device.upsertWithWhere({ where: phone }, phone)).toMatchObject({ id, deviceId: '0042' })

  expect(await Company.updateAttributes({ id: owner }, { phone: '55' })).toMatchObject({ phone: '55', role: 0 })
  expect(await Note.createMany([])).toEqual([])
  await expect(CustomerApp.findOne({ filter: { where: { code: '0' } } })).rejects.toMatchObject({ status: 404 })
  expect(await Company.findByString({ id: owner, type: 'vehicle', filter: ['nissan', 'plk'] })).toMatchObject({
    results: [{ id: anaCar }],
  })

  const part = { relation: 'part', scope: { fields: { sku: true } } } as const
  const lines = { relation: 'packageParts', scope: { where: { partId: { neq: null } }, include: part } } as const
  const [order] = await Company.services({
    filter: { where: { id: order3 }, include: [{ relation: 'servicePackages', scope: { include: lines, limit: 1 } }] },
  })
  expect(order!.servicePackages).toMatchObject([{ packageParts: [{ part: { sku: 'FRE-201' } }] }])
})
