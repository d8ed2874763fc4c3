import { reset } from './controls'
import { filesInMemory } from './files'
import { createServer } from './server'
import { World } from './world'

interface Answer {
  status: number
  // Tests look into answers of every shape.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  body: any
}
type Send = (method: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE', path: string, body?: unknown) => Promise<Answer>

/** A server of its own with the demo data, and a way to call it as one of its accounts. */
export async function demo() {
  const world = new World()
  const files = filesInMemory()
  const app = await createServer(world, files)
  const { accounts, records } = await reset(world, files)
  const as =
    (account?: string, token = account && accounts[account]!.token): Send =>
    async (method, path, body) => {
      const headers = token ? { authorization: token } : {}
      const payload = body === undefined ? undefined : JSON.stringify(body)
      const url = `/sandbox/api${path}`
      const type = payload ? { 'content-type': 'application/json' } : {}
      const answer = await app.inject({ method, url, payload, headers: { ...headers, ...type } })
      const isJson = String(answer.headers['content-type']).includes('json')
      return { status: answer.statusCode, body: isJson ? answer.json() : answer.body }
    }
  /** In place of the browser's, for tests of the application. */
  async function fetch(url: string, { method, headers, body }: { method: 'GET'; headers: object; body?: string }) {
    const answer = await app.inject({ method, url, headers: { ...headers }, payload: body })
    return new Response(answer.body, { status: answer.statusCode })
  }
  return { app, world, accounts, records, as, fetch }
}
