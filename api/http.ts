/** What a request to the server failed with. `status` is 0 when no answer came at all. */
export class ApiError extends Error {
  constructor(
    readonly status: number,
    readonly data: { error?: { status?: number; name?: string; message?: string } },
  ) {
    super(data.error?.message ?? (status ? `The server answered ${status}` : 'The server cannot be reached'))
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

let storedToken: () => string | null = () => null
let lentToken: string | undefined

export function useStoredToken(read: () => string | null) {
  storedToken = read
}

/**
 * Sends the requests that `call` starts at once with a token of their own. It wins over the stored one, so that a
 * link with a token works on a device where somebody else is logged in.
 */
export function withToken<T>(token: string, call: () => T): T {
  lentToken = token
  try {
    return call()
  } finally {
    lentToken = undefined
  }
}

export const currentToken = () => lentToken ?? storedToken()

type Refused = (error: ApiError) => void
let refused: Refused | undefined

/** Called for every failed answer before its caller hears of it. */
export function onRefused(handler: Refused) {
  refused = handler
}

export function refuse(status: number, message?: string): ApiError {
  const error = new ApiError(status, { error: { status, message } })
  refused?.(error)
  return error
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

export async function send<T>({ method, path, query = {}, body }: Request): Promise<T> {
  const headers: Record<string, string> = {}
  const token = currentToken()
  if (token) headers.authorization = token
  if (body !== undefined) headers['content-type'] = 'application/json'
  let answer: Response
  let text: string
  try {
    answer = await fetch(base + path + queryText(query), { method, headers, body: JSON.stringify(body) })
    const date = Date.parse(answer.headers.get('date') ?? '')
    if (date) ahead = date - Date.now()
    text = await answer.text()
  } catch {
    throw refuse(0)
  }
  let data: unknown
  let understood = true
  try {
    data = text ? JSON.parse(text) : undefined
  } catch {
    // A page in place of an answer, even one with status 200, comes from something else than the server.
    understood = false
    data = { error: { status: answer.status, message: text } }
  }
  if (answer.ok && understood) return data as T
  const error = new ApiError(answer.status, (data as ApiError['data'] | undefined) ?? {})
  refused?.(error)
  throw error
}
