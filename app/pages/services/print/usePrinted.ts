import { nextTick } from 'vue'
import { Company } from '@api/models/accounts'
import { ConfigData } from '@api/models/platform'
import type { Service } from '@api/models/services'
import { ConfigItemsService } from '@/core/account/configItems'
import { useLoad } from '@/core/screen/load'
import { param } from '@/core/screen/navigation'
import { answeredRepairs } from '@/rules/price'

async function readContract(): Promise<string> {
  const own = await ConfigItemsService.getItem<string>('ADHESION_CONTRACT')
  return own ?? (await ConfigData.getAdhesionContract()).contract
}

/** Not longer than this for a picture that does not come. */
const PATIENCE = 10_000
function pictures(): Promise<unknown> {
  const waiting = [...document.images].map((picture) => picture.decode().catch(() => undefined))
  return Promise.race([Promise.all(waiting), new Promise((resolve) => setTimeout(resolve, PATIENCE))])
}

/** The order of a document, which goes to the printer as soon as it is complete. */
export function usePrinted({ contract = false, notes = false, all = false }) {
  return useLoad(async () => {
    const lines = ['employee', 'serviceParts', 'serviceMasters', 'servicePackages'] as const
    const [orders, text] = await Promise.all([
      Company.services({
        filter: {
          where: { id: Number(param('id')), deleted: false },
          include: ['company', 'vehicle', 'customer', ...(notes ? (['notes'] as const) : lines)],
          limit: 1,
        },
      }),
      contract ? readContract() : '',
    ])
    const order = orders[0]
    if (!order) return null
    if (!all) order.servicePackages = answeredRepairs(order) as Service['servicePackages']
    setTimeout(async () => {
      await nextTick()
      await pictures()
      print()
    }, 2000)
    return { order, contract: text }
  })
}
