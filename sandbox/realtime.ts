import type { FastifyInstance } from 'fastify'
import { Server } from 'socket.io'
import { callerOf, groupOf, isLocal, ownerOf } from './access'
import type { World } from './world'

const room = (group: Set<number>) => `group ${Math.min(...group)}`

/** The room for which a topic is meant: that of the account or record it names. Without one it is for everybody. */
function roomOf(world: World, topic: string): string | undefined {
  const id = /\/(\d+)\//.exec(topic)?.[1]
  if (!id) return undefined
  const found = world.anywhere(id)
  const owner = found && world.get('Company', ownerOf(found.model, found.row))
  return owner ? room(groupOf(world, owner)) : 'nobody'
}

/** The channel of live events. */
export function addRealtime(app: FastifyInstance, world: World) {
  const io = new Server(app.server, {
    cors: { origin: '*' },
    allowRequest: ({ headers }, answer) => answer(null, isLocal(headers)),
  })
  io.on('connection', (socket) => {
    socket.on('authentication', (login: { id?: string | null } | undefined) => {
      const by = callerOf(world, login?.id ?? undefined)
      for (const joined of socket.rooms) if (joined !== socket.id) void socket.leave(joined)
      if (by) void socket.join(room(by.group))
      socket.emit('authenticated', true)
    })
  })
  world.emit = (topic, payload) => {
    const only = roomOf(world, topic)
    ;(only ? io.to(only) : io).emit(topic, payload)
  }
  // An open socket would keep the server from closing.
  app.addHook('preClose', () => io.close())
}
