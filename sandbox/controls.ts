import { setTimeout as wait } from 'node:timers/promises'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import type { Files } from './files'
import { copyOrders } from './copies'
import { page } from './page'
import { PASSWORD, seed } from './seed'
import { storeSamples } from './seed/files'
import { Refusal, type Ordered, type World } from './world'

const pattern = (path: string) =>
  new RegExp(
    `^${path
      .replace(/^\//, '')
      .split('*')
      .map((part) => part.replace(/[\\^$.|?+()[\]{}]/g, '\\$&'))
      .join('.*')}$`,
    'i',
  )

/** Gives calls the answers that tests have ordered for them, in place of any effect. */
async function answerOrdered(world: World, request: FastifyRequest, reply: FastifyReply) {
  const [path = ''] = request.url.split('?')
  if (!/^\/api\//i.test(path)) return
  const address = path.slice('/api/'.length).replace(/\/+$/, '')
  const next = world.ordered.find(
    (one) => one.method.toUpperCase() === request.method && pattern(one.path).test(address),
  )
  if (!next) return
  next.times = (next.times ?? 1) - 1
  if (next.times <= 0) world.ordered = world.ordered.filter((one) => one !== next)
  if (next.delay) await wait(next.delay)
  if (next.status === undefined && next.body === undefined) return
  const { status = 200 } = next
  const { body = status < 400 ? {} : { error: { status, name: 'Error', message: 'Ordered by a test' } } } = next
  return reply.code(status).send(body)
}

/** Puts the demo data back, with the files that it names. */
export async function reset(world: World, files: Files, now?: string) {
  const date = now ? new Date(now) : new Date()
  if (!Number.isFinite(+date)) throw new Refusal(400, 'The time is not a date')
  await storeSamples(files)
  world.clear()
  world.setNow(date)
  return seed(world, files)
}

/** What tests and curious people may do that no client of the real server can. */
export function addControls(app: FastifyInstance, world: World, files: Files) {
  app.addHook('preHandler', (request, reply) => answerOrdered(world, request, reply))
  app.post<{ Body: { now?: string } | undefined }>('/sandbox/reset', (request) =>
    reset(world, files, request.body?.now),
  )
  app.get('/sandbox/outbox', async () => world.outbox)
  app.delete('/sandbox/outbox', async () => {
    world.outbox = []
    world.onChange()
    return []
  })
  app.post<{ Body: Ordered }>('/sandbox/next', async (request) => {
    world.ordered.push({ ...request.body })
    return { success: true }
  })
  app.post<{ Body: { account: string; count: number } }>('/sandbox/orders', async ({ body }) => {
    const companyId = world.accounts[body.account]
    if (!companyId) throw new Refusal(404, 'No such account')
    copyOrders(world, companyId, body.count)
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
