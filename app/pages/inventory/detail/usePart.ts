import { Company } from '@api/models/accounts'
import type { Part } from '@api/models/inventory'
import { openSatKey } from '@/components/tax/openSatKey'
import { useAction } from '@/core/screen/action'
import { param } from '@/core/screen/navigation'
import { useRecord } from '@/core/screen/record'

/** The part of the address, with what was bought of it. */
export function usePart() {
  const part = useRecord('inventory.parts.list', async () => {
    const families = { relation: 'partFamilies', scope: { include: 'partFamily' } } as const
    const include = ['partbrand' as const, 'provider' as const, 'entries' as const, families]
    const [found] = await Company.parts({ filter: { where: { id: param('id')! }, include } })
    return found
  })

  const { run: setSatKeys, busy } = useAction(async (record: Part) => {
    const choice = await openSatKey(record)
    if (!choice) return
    const { claveSat: ClaveProdServ, claveUnidad: ClaveUnidad, nombreUnidad: Unidad } = choice
    await Company.parts.updateById({ fk: record.id }, { ClaveProdServ, ClaveUnidad, Unidad })
    await part.reload()
  })
  return { part, setSatKeys, busy }
}
