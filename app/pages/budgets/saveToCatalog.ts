import { Company } from '@api/models/accounts'
import type { Master, Package } from '@api/models/catalogue'
import type { Part } from '@api/models/inventory'
import type { LabourLine, PartLine } from '@api/models/services'
import { track } from '@/core/platform/analytics'
import { choose } from '@/core/screen/questions'
import { toast } from '@/core/screen/toasts'
import { useAction } from '@/core/screen/action'
import { useSteps, type Steps } from '@/core/screen/steps'
import { convertToNumber } from '@/rules/money'
import { copyRepair, type EditedRepair } from './repairs'

/** A part that the workshop did not know yet. It has none on the shelf. */
function partOf({
  name,
  sku,
  description,
  measure,
  brand,
  guarantee,
  price,
  cost,
  providerId,
}: PartLine): Partial<Part> {
  return { name, sku, description, measure, brand, guarantee, price, cost, providerId, stock: 0 }
}
/** An entry of the labour catalogue tells the price of the whole work and the hours that it takes. */
function masterOf({ description, price = 0, cost, quantity = 1, isPerHour }: LabourLine): Partial<Master> {
  return isPerHour ? { description, price: price * quantity, cost, flatRate: quantity } : { description, price, cost }
}

/**
 * Stores a repair in the catalogue, in place of the one with this id or as a new one. Parts and labour typed by hand are
 * stored first and linked, so that the next save does not make them again.
 */
export async function storePackage(repair: EditedRepair, steps: Steps, id?: number): Promise<Package> {
  const parts = (repair.parts ?? []).filter((line) => !line.toDelete && line.name?.trim())
  const masters = (repair.masters ?? []).filter((line) => !line.toDelete && line.description?.trim())
  const newParts = parts.filter(({ partId }) => !partId)
  const newMasters = masters.filter(({ masterId }) => !masterId)
  const partRecords = await steps.storeAll(Company.parts, newParts, partOf)
  const masterRecords = await steps.storeAll(Company.masters, newMasters, masterOf)

  const { periodicity, measurementType, publicPrice } = repair
  return steps.store(
    Company.packages,
    { id },
    {
      ...copyRepair({
        ...repair,
        parts: parts.map((line) => ({ ...line, partId: line.partId || partRecords[newParts.indexOf(line)]?.id })),
        masters: masters.map((line) => ({
          ...line,
          masterId: line.masterId || masterRecords[newMasters.indexOf(line)]?.id,
        })),
      }),
      price: convertToNumber(repair.price),
      public: repair.public,
      ...(repair.public && { publicPrice: convertToNumber(publicPrice) }),
      periodicity: Number(periodicity) || null,
      measurementType: Number(periodicity) ? measurementType : null,
    },
  )
}

/** Keeps a repair of an order or a quote for others. */
export function useSaveToCatalog() {
  const steps = useSteps()
  const { run, busy } = useAction(async (repair: EditedRepair) => {
    await storePackage(repair, steps)
    repair.isFromCatalogue = true
    toast('ALERTS.PACKAGE_CREATED', { title: 'Common.READY' })
    void track('package new')
  })

  async function saveToCatalog(repair: EditedRepair) {
    const complete = repair.name && repair.price && (repair.parts?.length || repair.masters?.length)
    if (complete) return run(repair)
    return choose({
      title: 'ALERTS.MISSING_INFORMATION',
      text: 'ALERTS.FILL_THE_INFO',
      icon: 'info',
      buttons: { ok: 'Ok' },
    })
  }
  return { saveToCatalog, busy }
}
