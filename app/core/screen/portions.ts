import type { Show } from './load'

/** Which records come next: the newest `limit` of those before an id. */
export interface Portion {
  order: 'id DESC'
  limit: number
  before?: number
}

const FIRST = 50
const NEXT = 500

/**
 * Reads a long list newest first, for `useLoad`: the first rows of thousands show as soon as those of a few.
 *
 *     useLoad((show) => inPortions(({ before, ...portion }) =>
 *       Company.services({ filter: { where: before ? { id: { lt: before } } : {}, ...portion } }), show))
 */
export async function inPortions<T extends { id: number }>(
  read: (portion: Portion) => PromiseLike<T[]>,
  show: Show<T[]>,
): Promise<T[]> {
  let before: number | undefined
  for (let limit = FIRST; ; limit = NEXT) {
    const portion = await read({ order: 'id DESC', limit, before })
    // What stands may have been changed by hand meanwhile.
    const rows = show((standing = []) => [...standing, ...portion])
    if (!rows || portion.length < limit) return rows ?? []
    before = portion.at(-1)!.id
  }
}
