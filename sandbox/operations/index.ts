import type { FastifyReply } from 'fastify'
import type { Files } from '../files'
import type { Caller } from '../rules'
import type { World } from '../world'
import { accounts } from './accounts'
import { balance } from './balance'
import { catalogue } from './catalogue'
import { customers } from './customers'
import { inventory } from './inventory'
import { invoicing } from './invoicing'
import { kardex } from './kardex'
import { reports } from './reports'
import { services } from './services'

export interface Context {
  world: World
  /** Missing for visitors of the open operations. */
  by?: Caller
  files: Files
  /** Placeholders of the address and what stands in the query. */
  params: Record<string, string | string[]>
  // Each operation knows what it is sent; the screens' side of it is typed in the declarations of the interface.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  body: any
  reply: FastifyReply
}

export interface Operation {
  /** `undefined` answers {success: true}. */
  run: (context: Context) => unknown
  /** Needs no token. */
  open?: boolean
  /** Where the operation is, when the interface does not declare it: the login, and documents opened by address. */
  method?: 'GET' | 'POST'
  path?: string
}
/** By model and name: "Service.findByCode". */
export type Operations = Record<string, Operation>

export const operations: Operations = {
  ...accounts,
  ...customers,
  ...catalogue,
  ...services,
  ...inventory,
  ...invoicing,
  ...reports,
  ...balance,
  ...kardex,
}
