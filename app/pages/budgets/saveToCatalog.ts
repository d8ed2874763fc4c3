import { Company } from '@api/models/accounts'
import type { Part } from '@api/models/inventory'
import type { LabourLine, PartLine } from '@api/models/services'
import { track } from '@/core/platform/analytics'
import { choose } from '@/core/screen/questions'
import { toast } from '@/core/screen/toasts'
import { useAction } from '@/core/screen/action'
import { useSteps } from '@/core/screen/steps'
import { convertToNumber } from '@/rules/money'
import type { EditedRepair } from './repairs'

/** Lines without what ties them to their order: its records, its purchases and how far those are. */
function free<L extends PartLine | LabourLine>(lines: L[] = [], text: (line: L) => string | undefined) {
  const own = ({ toEdit: _, serviceId: __, servicePackageId: ___, ...line }: L) => {
    for (const field of ['id', 'tags', 'stockentryId', 'invoiceId']) Reflect.deleteProperty(line, field)
    return line
  }
  return lines.filter((line) => !line.toDelete && text(line)?.trim()).map(own)
}

/** What the catalogue keeps of a repair: nothing that belongs to the order or to the screen. */
function forCatalogue(repair: EditedRepair) {
  const { name, description, discount, manualPrice, images, publicPrice, periodicity, measurementType } = repair
  return {
    ...{ name, description, discount, manualPrice, images, public: repair.public },
    price: convertToNumber(repair.price),
    ...(publicPrice !== undefined && { publicPrice: convertToNumber(publicPrice) }),
    periodicity: periodicity ? Number(periodicity) : null,
    measurementType: periodicity ? measurementType : null,
    parts: free(repair.parts, ({ name }) => name),
    masters: free(repair.masters, ({ description }) => description),
  }
}

/** Keeps a repair for other orders, with the parts and the labour that the workshop did not know yet. */
export function useSaveToCatalog() {
  const { once } = useSteps()
  const { run, busy } = useAction(async (repair: EditedRepair) => {
    const catalogued = forCatalogue(repair)
    const parts = catalogued.parts.filter(({ partId }) => !partId)
    const masters = catalogued.masters.filter(({ masterId }) => !masterId)
    await Promise.all([
      parts.length && once('parts', () => Company.parts.createMany(parts as Partial<Part>[])),
      masters.length && once('masters', () => Company.masters.createMany(masters)),
      once('package', () => Company.packages.create(catalogued)),
    ])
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
