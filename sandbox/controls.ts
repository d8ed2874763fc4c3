import { setTimeout as wait } from 'node:timers/promises'
import type { FastifyInstance } from 'fastify'
import type { Files } from './files'
import { page } from './page'
import { PASSWORD, seed } from './seed'
import { storeSamples } from './seed/files'
import type { World } from './world'

interface Next {
  method: string
  path: string
  status?: number
  body?: unknown
  delay?: number
  times?: number
}
let expected: Next[] = []

const pattern = (path: string) =>
  new RegExp(
    `^${path
      .replace(/^\//, '')
      .split('*')
      .map((part) => part.replace(/[\\^$.|?+()[\]{}]/g, '\\$&'))
      .join('.*')}$`,
    'i',
  )

/** The answer that a test has ordered for this call, after the delay it asked for. */
export async function forced(method: string, address: string): Promise<{ status: number; body: unknown } | undefined> {
  const next = expected.find((one) => one.method.toUpperCase() === method && pattern(one.path).test(address))
  if (!next) return undefined
  next.times = (next.times ?? 1) - 1
  if (next.times <= 0) expected = expected.filter((one) => one !== next)
  if (next.delay) await wait(next.delay)
  if (next.status === undefined && next.body === undefined) return undefined
  const {
    status = 200,
    body = status < 400 ? {} : { error: { status, name: 'Error', message: 'Ordered by a test' } },
  } = next
  return { status, body }
}

/** Puts the demo data back, with the files that it names. */
export async function reset(world: World, files: Files, now?: string) {
  expected = []
  await storeSamples(files)
  world.clear()
  if (now) world.setNow(new Date(now))
  return seed(world, files)
}

/** What tests and curious people may do that no client of the real server can. */
export function addControls(app: FastifyInstance, world: World, files: Files) {
  app.post<{ Body: { now?: string } | undefined }>('/sandbox/reset', (request) =>
    reset(world, files, request.body?.now),
  )
  app.get('/sandbox/outbox', async () => world.outbox)
  app.delete('/sandbox/outbox', async () => {
    world.outbox = []
    return []
  })
  app.post<{ Body: Next }>('/sandbox/next', async (request) => {
    expected.push({ ...request.body })
    return { success: true }
  })
  app.post<{ Body: { topic: string; payload: unknown } }>('/sandbox/emit', async ({ body }) => {
    world.emit(body.topic, body.payload)
    return { success: true }
  })
  app.get('/sandbox', async (_, reply) => reply.type('text/html').send(page(world, PASSWORD)))
  // The accounting service's page of consent, for an owner who always agrees.
  app.get<{ Querystring: { account: string; back: string } }>('/sandbox/consent', async ({ query }, reply) => {
    const account = world.get('Company', query.account)
    if (account) world.set('Company', account, { intuitToken: { connected: true } })
    return reply.redirect(`${query.back}/?code=${query.account}`)
  })
}
