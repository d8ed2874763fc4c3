import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'
import type { IncomingHttpHeaders } from 'node:http'
import type { FastifyRequest } from 'fastify'
import type { ModelName } from '../api/relations'
import type { RecordOf } from '../api/resource'
import type { Caller } from './rules'
import { Refusal, type Row, type Stored, type World } from './world'

type Account = RecordOf<'Company'>

// Cheap on purpose: the demo data holds a dozen accounts and is made anew for every test.
const scramble = (password: string, salt: string) => scryptSync(password, salt, 32, { N: 1024 }).toString('hex')

export function setPassword(world: World, account: number, password: string) {
  const salt = randomBytes(8).toString('hex')
  world.passwords[account] = `${salt}:${scramble(password, salt)}`
  world.onChange()
}

export function hasPassword(world: World, account: number, password: unknown): boolean {
  const [salt, stored] = (world.passwords[account] ?? '').split(':')
  if (!salt || !stored || typeof password !== 'string') return false
  return timingSafeEqual(Buffer.from(stored), Buffer.from(scramble(password, salt)))
}

/** The account whose records an account's screens show. */
export const dataAccount = (account: Account) => account.companyId ?? account.id

/** A main account, its branches, and the staff of all of them. */
export function groupOf(world: World, account: Account): Set<number> {
  const owner = world.get('Company', dataAccount(account)) ?? account
  const main = owner.masterCompanyId ?? owner.id
  const owners = [main, ...world.having('Company', 'masterCompanyId', main).map((branch) => branch.id)]
  return new Set(owners.flatMap((id) => [id, ...world.having('Company', 'companyId', id).map((user) => user.id)]))
}

/** The token comes bare in a header, or in the address of what a browser opens by itself. */
export const tokenOf = ({ headers, query }: FastifyRequest) =>
  headers.authorization || (query as { access_token?: string }).access_token

export function callerOf(world: World, token: string | undefined): Caller | undefined {
  const account = token ? world.get('Company', world.tokens[token]) : undefined
  if (!token || !account || account.deleted) return undefined
  return { token, account, dataAccount: dataAccount(account), group: groupOf(world, account) }
}

/** The account that a record belongs to; makes and postal codes belong to none. */
export const ownerOf = (model: ModelName, record: Stored) =>
  (model === 'Company' ? record.id : (record as Row).companyId) as number | null | undefined

export const mayUse = (by: Caller, model: ModelName, record: Stored) => {
  const owner = ownerOf(model, record)
  return owner === undefined || owner === null || by.group.has(owner)
}

/** The record that a call names. To its caller the records of other groups do not exist. */
export function reach<M extends ModelName>(
  { world, by }: { world: World; by?: Caller },
  model: M,
  id: unknown,
): RecordOf<M> {
  const found = world.get(model, id)
  const mine = found && (!by || mayUse(by, model, found))
  if (found && !mine && model === 'Company') throw new Refusal(403, 'This account belongs to another group')
  if (!found || !mine) throw new Refusal(404, `No such ${model}`)
  return found
}

export function login(world: World, { email, username, password }: Record<string, unknown>) {
  const field = email ? 'email' : 'username'
  const name = String(email || username || '').toLowerCase()
  const account = world
    .all('Company')
    .find((found) => !found.deleted && name && String(found[field] ?? '').toLowerCase() === name)
  if (!account || !hasPassword(world, account.id, password)) throw new Refusal(401, 'login failed')
  return account
}

/** Any web page open in the same browser could call, too. Without an origin, the host shows whose page it is. */
export function isLocal({ origin, host }: IncomingHttpHeaders): boolean {
  const from = origin ?? `http://${host}`
  // A partner's edition has a name in front.
  return URL.canParse(from) && /^(([\w-]+\.)*localhost|127\.0\.0\.1)$/.test(new URL(from).hostname)
}
