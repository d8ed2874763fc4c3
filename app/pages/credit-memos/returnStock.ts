import { Kardex, Part, type ReturnedLine } from '@api/models/inventory'
import type { Steps } from '@/core/screen/steps'
import { netOf } from './credit'

/** How many units of some parts there are, and the newest movement of them that the ledger knows. */
async function stockOf(ids: number[]) {
  const where = { or: ids.map((partId) => ({ partId })) }
  const [parts, [newest]] = await Promise.all([
    Part.find({ filter: { where: { or: ids.map((id) => ({ id })) }, fields: { id: true, stock: true } } }),
    Kardex.find({ filter: { where, order: 'id DESC', limit: 1 } }),
  ])
  return { units: parts.reduce((sum, { stock }) => sum + Number(stock ?? 0), 0), newest: newest?.id ?? 0 }
}

/**
 * Brings parts back into stock, once. The server writes no movement for it: if its answer gets lost, only a stock that
 * is higher than the movements since explain tells that the parts are back.
 */
export async function returnStock(lines: ReturnedLine[], { once }: Steps): Promise<void> {
  const ids = [...new Set(lines.map(({ id, partId }) => partId ?? id))]
  if (!ids.length) return void (await once('stock', () => Part.updateStock([])))

  const before = await once('stock before', () => stockOf(ids))
  async function isBack() {
    const where = { and: [{ id: { gt: before.newest } }, { or: ids.map((partId) => ({ partId })) }] }
    const [now, since] = await Promise.all([stockOf(ids), Kardex.find({ filter: { where } })])
    return now.units - before.units - netOf(since) > 0.0005 || undefined
  }
  await once<unknown>('stock', () => Part.updateStock(lines), isBack)
}
