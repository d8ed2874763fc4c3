import type { Page } from '@playwright/test'
import { storageKey } from '@api/session'

interface Account {
  id: number
  email: string
  password: string
  token: string
}

/** The answer to the next call that fits `path` ("*" for any part of it); with a delay alone the call just takes longer. */
interface Next {
  method: string
  path: string
  status?: number
  body?: unknown
  delay?: number
  times?: number
}

interface Message {
  kind: string
  to?: string
  channels?: string[]
  link?: string
  message?: string
  at: string
}

function named<T>(things: Record<string, T>, name: string): T {
  const thing = things[name]
  if (thing === undefined) throw new Error(`The demo workshop has no "${name}"`)
  return thing
}

/** What a walk may ask of the sandbox behind the application. */
export class Sandbox {
  private demo: { accounts: Record<string, Account>; records: Record<string, number> } = { accounts: {}, records: {} }

  constructor(private readonly url: string) {}

  private async call<T>(method: string, path: string, body?: unknown, authorization = ''): Promise<T> {
    const headers = { 'content-type': 'application/json', authorization }
    const answer = await fetch(new URL(path, this.url), { method, headers, body: JSON.stringify(body) })
    if (!answer.ok) throw new Error(`${method} ${path}: ${answer.status} ${await answer.text()}`)
    return (await answer.json()) as T
  }

  /** Puts the demo workshops back, as of `now`. */
  async reset(now?: string) {
    this.demo = await this.call('POST', 'sandbox/reset', { now })
  }
  account = (name: string) => named(this.demo.accounts, name)
  /** The id of a demo record. */
  record = (name: string) => named(this.demo.records, name)

  /** What the server has of a workshop, the owner's unless told: `read<Service>(`services/${id}`, ['payments'])`. */
  read<T>(path: string, include: string[] = [], of = 'owner'): Promise<T> {
    const { id, token } = this.account(of)
    const filter = encodeURIComponent(JSON.stringify({ include }))
    return this.call('GET', `sandbox/api/Companies/${id}/${path}?filter=${filter}`, undefined, token)
  }
  /** The number of a demo order: "OT-0034". */
  number = async (name: string) => (await this.read<{ no_order: string }>(`services/${this.record(name)}`)).no_order
  /** Changes a record of the owner's workshop behind the page's back, or adds one to `expenses`, say. */
  write(path: string, fields: object) {
    const { id, token } = this.account('owner')
    return this.call(/\d$/.test(path) ? 'PUT' : 'POST', `sandbox/api/Companies/${id}/${path}`, fields, token)
  }

  /** Gives a workshop so many orders. */
  fill = (account: string, count: number) => this.call('POST', 'sandbox/orders', { account, count })

  /** The next page opens with this account logged in. */
  async login(page: Page, name: string) {
    const { id, token } = this.account(name)
    const stored = { accessTokenId: token, currentUserId: String(id), rememberMe: 'true' } as const
    const localStorage = Object.entries(stored).map(([property, value]) => ({
      name: storageKey(property as keyof typeof stored),
      value,
    }))
    await page.context().setStorageState({ cookies: [], origins: [{ origin: new URL(this.url).origin, localStorage }] })
  }

  next = (answer: Next) => this.call('POST', 'sandbox/next', answer)
  outbox = () => this.call<Message[]>('GET', 'sandbox/outbox')
  emit = (topic: string, payload: unknown) => this.call('POST', 'sandbox/emit', { topic, payload })
}
