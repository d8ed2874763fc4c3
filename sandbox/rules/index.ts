import type { ModelName } from '../../api/relations'
import type { RecordOf } from '../../api/resource'
import type { Row, World } from '../world'
import { accounts } from './accounts'
import { inventory } from './inventory'
import { money } from './money'
import { orders } from './orders'

/** Who sent a request: the account of its token, and the accounts it may see. */
export interface Caller {
  token: string
  account: RecordOf<'Company'>
  /** The account whose records its screens show. */
  dataAccount: number
  group: Set<number>
}

/** A change on its way into the store. */
export interface Write {
  world: World
  by?: Caller
  /** The body as it came, with the instructions that are obeyed but never stored. */
  sent: Record<string, unknown>
}

/** What the server does beyond storing the fields it is sent. */
export interface Rules<M extends ModelName> {
  /** What a new record holds unless its sender says otherwise. */
  defaults?: (fields: Partial<RecordOf<M>>, write: Write) => Partial<RecordOf<M>>
  /** Fields that only the server sets. */
  own?: readonly (keyof RecordOf<M>)[]
  /** Fields computed anew for every answer; `undefined` leaves the stored value. */
  derived?: { [K in keyof RecordOf<M>]?: (record: RecordOf<M>, world: World) => RecordOf<M>[K] | undefined }
  /** Sees the fields before they are stored: may change them or refuse. `record` is missing for a new one. */
  check?: (fields: Partial<RecordOf<M>>, record: RecordOf<M> | undefined, write: Write) => void
  created?: (record: RecordOf<M>, write: Write) => void
  /** `before` is a copy from before the change. */
  changed?: (record: RecordOf<M>, before: RecordOf<M>, write: Write) => void
  /** Comes before the record goes. */
  removed?: (record: RecordOf<M>, write: Write) => void
}
export type RuleTable = { [M in ModelName]?: Rules<M> }

// A function, because the areas' rules create records themselves and so import this module in a circle.
const tables = (): RuleTable[] => [accounts, orders, inventory, money]

/** The rules of a model, from every area that has a say in it. */
export const rulesOf = (model: ModelName) =>
  tables()
    .map((table) => table[model])
    .filter((rules) => rules !== undefined) as unknown as Rules<never>[]

type Derive = (row: Row, world: World) => unknown
const derivations = new Map<ModelName, Map<string, Derive>>()
/** The fields of a model that the server computes anew for each answer. */
export function derivedOf(model: ModelName): Map<string, Derive> {
  let found = derivations.get(model)
  if (!found) {
    const fields: [string, Derive][] = rulesOf(model).flatMap((rules) => Object.entries(rules.derived ?? {}))
    derivations.set(model, (found = new Map(fields)))
  }
  return found
}
