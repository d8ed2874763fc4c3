import { Company } from '@api/models/accounts'
import type { Stockentry } from '@api/models/inventory'
import { allOf } from '@/core/screen/steps'
import { toast } from '@/core/screen/toasts'
import { t } from '@/core/text/language'
import { newTag, setTag } from '@/rules/tags'

type Line = Pick<Stockentry, 'id'>

/** A purchased part has arrived. The server adds it to the stock, once however often this is sent. */
export const admitLine = ({ id }: Line) => Company.stockentries.updateById({ fk: id }, { isInTransit: false })

/** The orders that these lines are reserved for see which of their parts are there. */
async function tellOrders(lines: Line[]): Promise<void> {
  const waiting = newTag({ name: t('SERVICES_PARTS.WAITING'), color: 'sandybrown' })
  const before = [t('SERVICES_PARTS.ORDER'), t('SERVICES_PARTS.NEED_ORDER')]
  try {
    // An answer that got lost does not say whether a line has arrived.
    const where = { isInTransit: false, or: lines.map(({ id }) => ({ id })) }
    const reserved = { relation: 'service_parts', scope: { fields: { id: true, tags: true } } } as const
    const arrived = await Company.stockentries({ filter: { where, include: reserved } })
    await allOf(
      arrived.flatMap(({ service_parts = [] }) => service_parts),
      ({ id, tags }) => Company.serviceParts.updateById({ fk: id }, { tags: setTag(tags, waiting, before) }),
    )
  } catch {
    const again = { button: 'App.Files.RETRY', onTap: () => void tellOrders(lines) }
    toast('App.Purchases.ORDERS_NOT_TOLD', { kind: 'error', closable: true, ...again })
  }
}

/** Takes purchased parts into the stock that may be reserved for orders. */
export async function admitLines(lines: Line[]): Promise<void> {
  if (!lines.length) return
  try {
    await allOf(lines, admitLine)
  } finally {
    await tellOrders(lines)
  }
}
