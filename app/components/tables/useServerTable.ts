import { onScopeDispose, reactive, shallowRef } from 'vue'
import { debounce } from 'quasar'
import { ApiError } from '@api/http'
import type { Count, Filter, HasMany, Where } from '@api/resource'
import type { Request } from './useRecords'

interface Options<T> extends Pick<Filter<T>, 'include' | 'fields'> {
  /** As long as no heading is pressed. */
  order?: string
  /**
   * The field that a text typed under a column is looked for in, unless it is called like the column. A function looks
   * it up elsewhere, say among the brands, and gives conditions, one of which has to hold.
   */
  filters?: Record<string, string | ((text: string) => Promise<Where<T>[]>)>
  /** The field that a column sorts by, unless it is called like the column. */
  sorts?: Record<string, string>
}

/** A filter finds at most so many rows: they stand on one page. */
const FOUND = 50

export const includes = (text: string) => ({ like: `%${text}%` })

/**
 * A list that is too long to be read whole. It is counted once, and read page by page:
 * `const { table } = useServerTable(Company.parts, { deleted: false })`, drawn by `<RecordTable v-bind="table" :columns />`.
 */
export function useServerTable<T extends { id: number }>(
  relation: HasMany<T>,
  where: Where<T>,
  { order = 'name ASC', filters = {}, sorts = {}, ...read }: Options<T> = {},
) {
  const rows = shallowRef<T[]>()
  const table = reactive({ rows, total: 0, loading: true, failed: false, plain: true, onRequest })
  let wanted: Request
  let counted: Promise<Count> | undefined
  let newest = 0

  async function conditionOf([column, text]: [string, string]): Promise<Where<T>> {
    const filter = filters[column] ?? column
    return (typeof filter === 'string' ? { [filter]: includes(text) } : { or: await filter(text) }) as Where<T>
  }
  async function find(typed: [string, string][], filter: Filter<T>): Promise<T[]> {
    const conditions = await Promise.all(typed.map(conditionOf))
    // Servers take an empty list for no condition at all.
    if (conditions.some(({ or }) => or?.length === 0)) return []
    return relation({ filter: { ...filter, where: { and: [where, ...conditions] } as Where<T>, limit: FOUND } })
  }

  async function load() {
    const mine = ++newest
    soon.cancel()
    Object.assign(table, { loading: true, failed: false })
    const { page, size, sort } = wanted
    const typed = Object.entries(wanted.filters)
    const [column = '', way = 'ASC'] = sort.split(' ')
    const filter = { ...read, order: column ? `${sorts[column] ?? column} ${way}` : order }
    try {
      const [{ count }, answer] = await Promise.all([
        (counted ??= relation.count({ where })),
        typed.length
          ? find(typed, filter)
          : relation({ filter: { ...filter, where, limit: size, skip: (page - 1) * size } }),
      ])
      if (mine !== newest) return
      rows.value = answer
      table.total = typed.length ? answer.length : count
    } catch (error) {
      if (!(error instanceof ApiError)) console.error(error)
      counted = undefined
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
    if (isTyping) soon()
    else void load()
  }
  /** Counts anew too, say after a record was added. */
  function reload() {
    counted = undefined
    return load()
  }
  return { table, reload }
}
