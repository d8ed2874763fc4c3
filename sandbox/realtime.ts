import type { FastifyInstance } from 'fastify'
import { Server } from 'socket.io'
import { callerOf, groupOf } from './access'
import type { World } from './world'

const room = (group: Set<number>) => `group ${Math.min(...group)}`

/** The channel of live events. A topic with an owner reaches only the sockets of the owner's group. */
export function addRealtime(app: FastifyInstance, world: World) {
  const io = new Server(app.server, { cors: { origin: '*' } })
  io.on('connection', (socket) => {
    socket.on('authentication', (login: { id?: string | null } | undefined) => {
      const by = callerOf(world, login?.id ?? undefined)
      if (by) void socket.join(room(by.group))
      socket.emit('authenticated', true)
    })
  })
  world.emit = (topic, payload, companyId) => {
    const owner = companyId ? world.get('Company', companyId) : undefined
    if (companyId && !owner) return
    ;(owner ? io.to(room(groupOf(world, owner))) : io).emit(topic, payload)
  }
  app.addHook('onClose', () => io.close())
}
