import { reactive, shallowRef } from 'vue'
import { debounce } from 'quasar'
import type { Filter, HasMany, Where } from '@api/resource'
import { isTold } from '@/core/screen/action'
import type { Request } from './useRecords'

interface Options<T> {
  where?: Where<T>
  include?: Filter<T>['include']
  fields?: Filter<T>['fields']
  /** What a text typed under a column means. What belongs to other records is looked up there first. */
  filters?: Record<string, (text: string) => Where<T> | Promise<Where<T>>>
  /** The field that a column sorts by, unless it is called like the column. */
  sorts?: Record<string, string>
}

/** As many rows does a filter find at most: they stand on one page. */
const FOUND = 50

/**
 * A list that is too long to be read whole: `const { table, reload } = useServerTable(Company.parts, …)`, drawn by
 * `<RecordTable v-bind="table" :columns />`.
 */
export function useServerTable<T extends { id: number }>(relation: HasMany<T>, options: Options<T> = {}) {
  const rows = shallowRef<T[]>()
  const table = reactive({ rows, total: 0, loading: true, failed: false, onRequest })
  let wanted: Request | undefined
  let newest = 0

  async function whereOf({ filters }: Request): Promise<Where<T>> {
    const typed = Object.entries(filters).filter(([name]) => options.filters?.[name])
    const conditions = await Promise.all(typed.map(([name, text]) => options.filters![name]!(text.trim())))
    return { ...options.where, ...(conditions.length && { and: conditions }) } as Where<T>
  }

  async function read() {
    const mine = ++newest
    const { page, size, sort, filters } = wanted!
    Object.assign(table, { loading: true, failed: false })
    try {
      const where = await whereOf(wanted!)
      const filtered = Object.keys(filters).length > 0
      const [name = '', way = ''] = sort.split(' ')
      const order = name && `${options.sorts?.[name] ?? name} ${way || 'ASC'}`
      const place = filtered ? { limit: FOUND } : { limit: size, skip: (page - 1) * size }
      const { include, fields } = options
      const [answer, counted] = await Promise.all([
        relation({ filter: { where, include, fields, ...(order && { order }), ...place } }),
        filtered ? undefined : relation.count({ where }),
      ])
      if (mine !== newest) return
      rows.value = answer
      table.total = counted?.count ?? answer.length
    } catch (error) {
      if (mine === newest) table.failed = !isTold(error)
    } finally {
      if (mine === newest) table.loading = false
    }
  }
  const readSoon = debounce(read, 350)

  function onRequest(request: Request) {
    const typing = JSON.stringify(request.filters) !== JSON.stringify(wanted?.filters ?? {})
    wanted = request
    return typing ? readSoon() : read()
  }
  return { table, reload: read }
}
