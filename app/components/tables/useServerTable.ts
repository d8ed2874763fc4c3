import { onScopeDispose, reactive, shallowRef } from 'vue'
import { debounce } from 'quasar'
import { ApiError } from '@api/http'
import type { Count, Filter, HasMany, Where } from '@api/resource'
import { convertToNumber } from '@/rules/money'
import type { Request } from './useRecords'

/** What no condition for the server can say, such as one field below another: it is tested here. */
interface Test<T> {
  /** What it takes of each record. */
  fields: (keyof T)[]
  passes: (record: T) => boolean
}

interface Options<T> extends Pick<Filter<T>, 'include' | 'fields'> {
  /** As long as no heading is pressed. */
  order?: string
  /**
   * The field that a text typed under a column is looked for in, unless it is called like the column. Or a function that
   * gives a condition; one that looks the text up elsewhere, say among the brands, gives a field and the ids it may hold.
   */
  filters?: Record<string, string | ((text: string) => Where<T> | Promise<[field: keyof T, ids: number[]]>)>
  /** The field that a column sorts by, unless it is called like the column. */
  sorts?: Record<string, string>
  /** Narrows the whole list. It costs a short read of all that meet `where`. */
  only?: Test<T>
}

/** A filter finds at most so many rows: they stand on one page. */
const FOUND = 50
/** So many ids have room in an address. Longer lists are compared here. */
const LISTED = 100

export const includes = (text: string) => ({ like: `%${text}%` })
/** People type an amount as they see it: "$1,400.00". */
export const includesAmount = (text: string) => includes(String(convertToNumber(text)))

/**
 * A list that is too long to be read whole. It is counted once, and read page by page:
 * `const { table } = useServerTable(Company.parts, { deleted: false })`, drawn by `<RecordTable v-bind="table" :columns />`.
 */
export function useServerTable<T extends { id: number }>(
  relation: HasMany<T>,
  where: Where<T>,
  { order: first = 'name ASC', filters = {}, sorts = {}, only, ...read }: Options<T> = {},
) {
  const rows = shallowRef<T[]>()
  const table = reactive({ rows, total: 0, loading: true, failed: false, plain: true, onRequest })
  let wanted: Request
  let counted: Promise<Count> | undefined
  /** What has passed the tests made here, for the next page of the same list. */
  let passed: { by: string; ids: Promise<number[]> } | undefined
  let newest = 0

  const anyOf = (field: keyof T, ids: number[]) => ({ or: ids.map((id) => ({ [field]: id })) }) as Where<T>
  /** Nothing, if no record can meet it. */
  async function conditionOf([column, text]: [string, string]): Promise<Where<T> | Test<T> | undefined> {
    const filter = filters[column] ?? column
    if (typeof filter === 'string') return { [filter]: includes(text) } as Where<T>
    const found = await filter(text)
    if (!Array.isArray(found)) return found
    const [field, ids] = found
    if (!ids.length) return undefined
    if (ids.length <= LISTED) return anyOf(field, ids)
    const held = new Set<unknown>(ids)
    return { fields: [field], passes: (record) => held.has(record[field]) }
  }

  async function idsOf(conditions: Where<T>[], tests: Test<T>[], order: Filter<T>['order']): Promise<number[]> {
    const taken = tests.flatMap((test) => test.fields).concat('id')
    const fields = Object.fromEntries(taken.map((field) => [field, true])) as Filter<T>['fields']
    const records = await relation({ filter: { fields, where: { and: conditions } as Where<T>, order } })
    return records.filter((record) => tests.every(({ passes }) => passes(record))).map(({ id }) => id)
  }

  async function readPage({ page, size, sort, filters: typed }: Request) {
    const [column = '', way = 'ASC'] = sort.split(' ')
    const order = (column ? `${sorts[column] ?? column} ${way}` : first) as Filter<T>['order']
    const wished = await Promise.all(Object.entries(typed).map(conditionOf))
    const narrowed = wished.filter((condition) => condition !== undefined)
    if (narrowed.length < wished.length) return { found: [], total: 0 }
    const [limit, skip] = narrowed.length ? [FOUND, 0] : [size, (page - 1) * size]
    const isTest = (condition: Where<T> | Test<T>): condition is Test<T> => 'passes' in condition
    const tests = [only ?? [], narrowed.filter(isTest)].flat()
    const conditions = [where, ...narrowed.filter((condition) => !isTest(condition))] as Where<T>[]

    if (!tests.length) {
      const [{ count }, found] = await Promise.all([
        (counted ??= relation.count({ where })),
        relation({ filter: { ...read, where: { and: conditions } as Where<T>, order, limit, skip } }),
      ])
      return { found, total: narrowed.length ? found.length : count }
    }
    const by = JSON.stringify([typed, order])
    if (passed?.by !== by) passed = { by, ids: idsOf(conditions, tests, order) }
    const ids = await passed.ids
    const shown = ids.slice(skip, skip + limit)
    // Servers take an empty list for no condition at all.
    const found = shown.length ? await relation({ filter: { ...read, where: anyOf('id', shown), order } }) : []
    return { found, total: narrowed.length ? found.length : ids.length }
  }

  async function load() {
    const mine = ++newest
    soon.cancel()
    Object.assign(table, { loading: true, failed: false })
    try {
      const { found, total } = await readPage(wanted)
      if (mine !== newest) return
      rows.value = found
      table.total = total
    } catch (error) {
      if (!(error instanceof ApiError)) console.error(error)
      forget()
      if (mine === newest) table.failed = true
    } finally {
      if (mine === newest) table.loading = false
    }
  }
  const soon = debounce(load, 350)
  onScopeDispose(() => {
    newest++
    soon.cancel()
  })

  function onRequest(request: Request) {
    const isTyping = !!wanted && JSON.stringify(request.filters) !== JSON.stringify(wanted.filters)
    wanted = request
    table.loading = true
    if (isTyping) soon()
    else void load()
  }
  const forget = () => (counted = passed = undefined)
  /** Counts anew too, say after a record was added. */
  function reload() {
    forget()
    return load()
  }
  return { table, reload }
}
