// @vitest-environment node
import { differenceInDays } from 'date-fns'
import { beforeAll, expect, test } from 'vitest'
import { models, relationsOf, type ModelName } from '../api/relations'
import { filesInMemory } from './files'
import { relationKey } from './keys'
import { related } from './query'
import { seed } from './seed'
import { storeSamples } from './seed/files'
import { demo } from './testing'
import { World, type Row } from './world'

let server: Awaited<ReturnType<typeof demo>>
beforeAll(async () => {
  server = await demo()
})

/** A record as the owner's screens read it. */
async function read(path: string, name: string, filter = {}) {
  const { records, as } = server
  const { body } = await as('owner')('GET', `${path}/${records[name]}?filter=${JSON.stringify(filter)}`)
  return body
}

test('every account and record that tests ask for has its name', () => {
  const { accounts, records } = server
  const named = [
    'owner branch counter technician branchUser inactive inventory partner intuit empty unconfirmed fresh',
    'ana anaCar debtor fleet motorcycle boat order0 order2 order3 order4 order5 order6 closed archived warranty',
    'suggested full invoiced quote rejected approved budget answeredBudget sale0 sale2 sale3 sale4 sale5 luis part',
    'emptyPart purchase bill transfer count bank memo',
  ]
  const missing = named.flatMap((names) => names.split(' ')).filter((name) => !accounts[name] && !records[name])
  expect(missing).toEqual([])
})

test('the records hold what their names promise', async () => {
  expect(await read('/Parts', 'part')).toMatchObject({ stock: 10 })
  expect(await read('/Parts', 'emptyPart')).toMatchObject({ stock: 0 })
  expect(await read('/Services', 'quote')).toMatchObject({ status: -1, filesPrefix: 'a1b2c3d4', price: 344.52 })
  expect(await read('/Services', 'approved')).toMatchObject({ status: -1, authorized: true })
  for (const status of [0, 2, 3, 4, 5, 6])
    expect(await read('/Services', `order${status}`)).toMatchObject({ status, serviceType: 0 })

  const numbered = server.world.having('Service', 'companyId', server.accounts.owner!.id).filter((one) => one.no_order)
  expect(numbered.at(-1)!.no_order).toMatch(/^OT-\d{4}$/)

  const invoiced = await read('/Services', 'invoiced', { include: 'payments' })
  expect(invoiced).toMatchObject({ price: 600, payed: 600, covered: true, sat_status: 'enviada' })
  expect(invoiced.payments.map(({ amount }: { amount: number }) => amount)).toEqual([100, 200, 300])

  const { serviceTasks } = await read('/Services', 'order3', { include: 'serviceTasks' })
  expect(serviceTasks.map(({ cost, status }: Row) => [cost, status])).toEqual([
    [100, 4],
    [50, 4],
    [150, 4],
  ])
})

test.each(['2025-06-10T12:05:00Z', '2025-06-11T04:30:00Z'])(
  'eight vehicles have been on the floor for up to nine days, seen at %s',
  (now) => {
    const world = new World()
    world.setNow(new Date(now))
    const { accounts } = seed(world, filesInMemory())
    const open = world
      .having('Service', 'companyId', accounts.owner!.id)
      .filter(({ serviceType, status }) => serviceType === 0 && ![-1, 4, 5].includes(status))
    const vehicles = new Set(open.map(({ vehicleId }) => vehicleId))
    expect(vehicles.size).toBe(8)
    expect(open.map(({ date }) => differenceInDays(world.now(), date))).toEqual([9, 8, 6, 5, 3, 2, 1, 0])
  },
)

test('every key of a relation leads to a record', () => {
  const { world } = server
  const lost: string[] = []
  for (const model of Object.keys(models) as ModelName[])
    for (const [name, relation] of Object.entries(relationsOf(model))) {
      if (!relation.kind.startsWith('belongsTo')) continue
      const key = relationKey(model, name, relation)
      for (const row of world.all(model) as unknown as Row[])
        if (row[key] && !related(world, model, row, name).rows.length) lost.push(`${model}.${key} ${row[key]}`)
    }
  expect(lost).toEqual([])
})

test('the files that records name are in the store', async () => {
  const files = filesInMemory()
  await storeSamples(files)
  const named = Object.values(server.world.toJSON().rows)
    .flat()
    .flatMap((row) => Object.entries(row))
    .flatMap(([key, value]) => {
      if (key === 'files') return (value as { name: string; uuid?: string }[]).map(({ name, uuid }) => uuid ?? name)
      return /image|signature/i.test(key) ? (value as string | string[]) : []
    })
  expect(named).toContain('firma-ana')
  for (const name of new Set(named)) expect(await files.read(name), name).toBeDefined()
})
