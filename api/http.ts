/** What a request to the server failed with: `data` is what it said itself. `status` is 0 when no answer came at all. */
export class ApiError extends Error {
  constructor(
    readonly status: number,
    readonly data: { error?: { status?: number; name?: string; message?: string } },
    message = data.error?.message ?? (status ? `The server answered ${status}` : 'The server cannot be reached'),
  ) {
    super(message)
    this.name = 'ApiError'
  }
}

export type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'
export type Query = Record<string, unknown>

export interface Request {
  method: Method
  /** Path below the base URL, placeholders already filled. */
  path: string
  query?: Query
  body?: unknown
}

let base = '/api'

/** The base URL of the server, a setting of the build. Set once, before the first request. */
export function setUrlBase(url: string) {
  base = url.replace(/\/+$/, '')
}
export const getUrlBase = () => base

/** The host that may see the access token, with its scheme: the realtime channel lives there too. */
export const getHost = () => new URL(base, globalThis.location?.href).origin

interface Terms {
  token?: string
  /** The caller tells a refusal itself. */
  quiet?: boolean
}
let storedToken: () => string | null = () => null
let terms: Terms = {}

export function useStoredToken(read: () => string | null) {
  storedToken = read
}

function under<T>(own: Terms, call: () => T): T {
  const before = terms
  terms = { ...before, ...own }
  try {
    return call()
  } finally {
    terms = before
  }
}

/**
 * Sends the requests that `call` starts at once with a token of their own. It wins over the stored one, so that a
 * link with a token works on a device where somebody else is logged in. For a whole page without a login see
 * `TokenStore.ignore`.
 */
export const withToken = <T>(token: string, call: () => T): T => under({ token }, call)

/** For requests whose refusal is an answer like any other: only their caller hears of it. */
export const quietly = <T>(call: () => T): T => under({ quiet: true }, call)

export const currentToken = () => terms.token ?? storedToken()

type Refused = (error: ApiError, token?: string | null, request?: { sent: number; reads: boolean }) => unknown
let refused: Refused | undefined

/**
 * Called for every failed answer before its caller hears of it, with the login's token if the request had no other, and
 * with when it was sent and whether it only reads.
 * Where it gives true there is a newer login, and the request is sent again.
 */
export function onRefused(handler: Refused) {
  refused = handler
}

export function refuse(status: number, message?: string): ApiError {
  const error = new ApiError(status, { error: { status, message } })
  if (!terms.quiet) refused?.(error, terms.token === undefined ? storedToken() : undefined)
  return error
}

/** Milliseconds without any sign of life after which a call is given up. */
const PATIENCE = 60_000

export function usePatience(giveUp: () => void) {
  let timer = setTimeout(giveUp, PATIENCE)
  return {
    renew() {
      clearTimeout(timer)
      timer = setTimeout(giveUp, PATIENCE)
    },
    end: () => clearTimeout(timer),
  }
}

/** Text of a query: objects as JSON, one pair for each element of a list, dates as ISO text, nothing for no value. */
export function queryText(query: Query): string {
  const pairs = new URLSearchParams()
  const text = (value: unknown) =>
    value instanceof Date ? value.toISOString() : typeof value === 'object' ? JSON.stringify(value) : String(value)
  for (const [name, value] of Object.entries(query))
    for (const item of Array.isArray(value) ? value : [value])
      if (item !== undefined && item !== null) pairs.append(name, text(item))
  const all = pairs.toString()
  return all && `?${all}`
}

/** By how many milliseconds the server's clock is ahead, once an answer has shown its date. */
let ahead: number | undefined
/** The server's time, to the second, or this device's as long as the other is not known. */
export const serverClock = () => ({ now: Date.now() + (ahead ?? 0), exact: ahead !== undefined })

/** The text of an answer, however long it takes, as long as it goes on coming. */
async function read({ body }: Response, comes: () => void): Promise<string> {
  const reader = body?.getReader()
  const decoder = new TextDecoder()
  let text = ''
  for (let part = await reader?.read(); part?.value; part = await reader?.read()) {
    comes()
    text += decoder.decode(part.value, { stream: true })
  }
  return text + decoder.decode()
}

async function exchange<T>({ method, path, query = {}, body }: Request, token: string | null): Promise<T> {
  const headers: Record<string, string> = {}
  if (token) headers.authorization = token
  if (body !== undefined) headers['content-type'] = 'application/json'
  const ending = new AbortController()
  const patience = usePatience(() => ending.abort())
  let answer: Response
  let text: string
  try {
    const { signal } = ending
    answer = await fetch(base + path + queryText(query), { method, headers, body: JSON.stringify(body), signal })
    const date = Date.parse(answer.headers.get('date') ?? '')
    if (date) ahead = date - Date.now()
    text = await read(answer, patience.renew)
  } catch {
    throw new ApiError(0, {})
  } finally {
    patience.end()
  }
  let data: unknown
  try {
    data = text ? JSON.parse(text) : undefined
  } catch {
    // A page in place of an answer, even one with status 200, comes from something else than the server.
    throw new ApiError(answer.status, {}, text)
  }
  // What was to be deleted is gone: an earlier answer got lost, or a colleague was quicker.
  if (method === 'DELETE' && answer.status === 404) return undefined as T
  if (!answer.ok) throw new ApiError(answer.status, (data as ApiError['data'] | undefined) ?? {})
  return data as T
}

export async function send<T>(request: Request): Promise<T> {
  const { token: lent, quiet } = terms
  const token = currentToken()
  const sent = { sent: Date.now(), reads: request.method === 'GET' }
  try {
    return await exchange<T>(request, token)
  } catch (error) {
    const renewed = !quiet && (await refused?.(error as ApiError, lent === undefined ? token : undefined, sent))
    if (renewed === true) return send(request)
    throw error
  }
}
