import { nextTick, onScopeDispose } from 'vue'
import { Company } from '@api/models/accounts'
import type { Service } from '@api/models/services'
import { adhesionContract } from '@/core/account/configItems'
import { useLoad } from '@/core/screen/load'
import { param } from '@/core/screen/navigation'
import { readPrintedQuote } from '@/pages/budgets'
import { answeredRepairs } from '@/rules/price'

/** Not longer than this for a picture that does not come. */
const PATIENCE = 10_000
function pictures(): Promise<unknown> {
  const waiting = [...document.images].map((picture) => picture.decode().catch(() => undefined))
  return Promise.race([Promise.all(waiting), new Promise((resolve) => setTimeout(resolve, PATIENCE))])
}

/** An order with what the document tells of it. */
async function readOrder(id: number, notes: boolean): Promise<Service | undefined> {
  const lines = ['employee', 'serviceParts', 'serviceMasters', 'servicePackages'] as const
  const include = ['company', 'vehicle', 'customer', ...(notes ? (['notes'] as const) : lines)] as const
  const [order] = await Company.services({ filter: { where: { id, deleted: false }, include: [...include], limit: 1 } })
  if (order) order.servicePackages = answeredRepairs(order) as Service['servicePackages']
  return order
}

/** The order, or the quote record, of a document, which goes to the printer as soon as it is complete. */
export function usePrinted({ contract = false, notes = false }) {
  let left = false
  onScopeDispose(() => (left = true))
  return useLoad(async () => {
    const id = Number(param('id'))
    const [order, text] = await Promise.all([
      param('record') === 'budget' ? readPrintedQuote(id) : readOrder(id, notes),
      contract ? adhesionContract() : '',
    ])
    if (!order) return null
    setTimeout(async () => {
      await nextTick()
      await pictures()
      if (!left) print()
    }, 2000)
    return { order, contract: text }
  })
}
