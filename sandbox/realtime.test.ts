// @vitest-environment node
import { once } from 'node:events'
import { io, type Socket } from 'socket.io-client'
import { afterEach, expect, test } from 'vitest'
import { demo } from './testing'

const opened: Socket[] = []
// splice empties the list while handing over its sockets, so a later test does not disconnect them
// again.
afterEach(() => opened.splice(0).forEach((socket) => socket.disconnect()))

test('an event reaches the group that its topic names, one without a name everybody', async () => {
  const { app, world, accounts, records, as } = await demo()
  // Port 0 lets the system choose a free port, and listen returns the address with it.
  const url = await app.listen({ port: 0, host: '127.0.0.1' })
  const heard: string[] = []
  /** Listens as one account, then goes on as another. */
  const listen = async (...logins: string[]) => {
    const socket = io(url, { transports: ['websocket'] })
    opened.push(socket)
    for (const name of logins) {
      socket.emit('authentication', { id: accounts[name]!.token, userId: accounts[name]!.id })
      // The server changes rooms before it replies, so waiting here finishes one login before the
      // next begins.
      await new Promise<void>((ready) => socket.once('authenticated', () => ready()))
    }
    // Attached after the logins, so their "authenticated" replies are not counted as heard.
    socket.onAny((topic) => heard.push(`${logins.at(-1)} ${topic}`))
    return socket
  }
  await listen('counter')
  // The second login must leave the owner's room, which is why this socket hears nothing but the
  // event for everybody.
  const other = await listen('owner', 'intuit')

  const { owner } = accounts
  await as()('POST', '/Services/updateStatus', { id: records.quote, authorized: false })
  const [task] = world.having('Service_masters', 'serviceId', records.order2!)
  await as('owner')('PUT', `/Companies/${owner!.id}/serviceTasks/${task!.id}`, { status: 5 })
  world.emit(`/Reminders/${owner!.id}/POST`, [])
  world.emit('/GetNewFrontEndVersion/POST', { version: 'next' })
  await once(other as never, '/GetNewFrontEndVersion/POST')
  // Sorted because the arrival order across two sockets is not fixed.
  expect(heard.sort()).toEqual([
    `counter /GetNewFrontEndVersion/POST`,
    `counter /Reminders/${owner!.id}/POST`,
    `counter /Service/${owner!.id}/POST`,
    `counter /ServiceTask/${task!.id}/PUT`,
    'intuit /GetNewFrontEndVersion/POST',
  ])
  await app.close()
})
