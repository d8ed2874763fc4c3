import { computed, type Ref } from 'vue'
import { uid } from 'quasar'
import type { Master } from '@api/models/catalogue'
import type { Part } from '@api/models/inventory'
import type { LabourLine, PartLine } from '@api/models/services'
import { useLines } from '@/components/tables/useLines'
import { t } from '@/core/text/language'
import { ask, choose } from '@/core/screen/questions'
import { currentUser } from '@/core/account/session'
import { toast } from '@/core/screen/toasts'
import { hasAmounts, pickLabour, pickPart } from '@/rules/lines'
import { convertToNumber } from '@/rules/money'
import { calculatePackPrice, calSubtotal } from '@/rules/repair'
import { stockTag } from '@/rules/tags'
import { PART_MEASURES } from '@/tables/codes'
import { openNewPart } from '../inventory'
import type { EditedRepair } from './repairs'
import { usePeople } from './usePeople'

/** A workshop that counts its stock to the piece uses no part that it has not registered. */
const needsStock = () => {
  const { businessTypes, masterCompany, company } = currentUser
  return [
    businessTypes,
    masterCompany?.businessTypes,
    company?.businessTypes,
    company?.masterCompany?.businessTypes,
  ].some((types) => types?.includes('inventory'))
}

const shown = <L extends PartLine | LabourLine>(lines: L[] = []) => lines.filter((line) => !line.toDelete)
const numbers = (line: PartLine | LabourLine) => {
  for (const field of ['price', 'subtotal', 'cost'] as const)
    if (line[field] !== undefined) line[field] = convertToNumber(line[field])
}

const NO_NUMBER = 'Este campo necesita ser un número válido'
function refuse(reason: string) {
  toast(reason, { title: 'Common.ERROR', kind: 'error' })
  return false
}

/** The lines of a repair and what is done with them. `changed` is told whenever its price may be another. */
export function useRepair(repair: Ref<EditedRepair>, changed: () => void) {
  const { providers, employees } = usePeople()
  const partLines = useLines<PartLine>(() => (repair.value.parts ??= []))
  const labourLines = useLines<LabourLine>(() => (repair.value.masters ??= []))
  const parts = computed(() => shown(repair.value.parts))
  const masters = computed(() => shown(repair.value.masters))

  function calculate() {
    const { manualPrice, price } = repair.value
    // A typed price that is no number must not turn into 0 unnoticed.
    if (!manualPrice || !Number.isNaN(price)) repair.value.price = calculatePackPrice(repair.value)
    changed()
  }

  const unregistered = (line: PartLine) => needsStock() && !line.partId
  /** Offers to take the part into the inventory. Answers whether the line has one now. */
  async function register(line: PartLine): Promise<boolean> {
    const answer = await ask({
      title: 'ALERTS.STOCK_W_STOCK',
      text: 'ALERTS.PART_NOT_IN_YOUR_INVENTORY',
      icon: 'warning',
    })
    const part = answer && (await openNewPart(line as Partial<Part>))
    if (!part) return false
    const { id: partId, stock, min, max, price, cost, providerId } = part
    Object.assign(line, { partId, stock, min, max, price, cost, providerId, createdAt: new Date() })
    line.name ||= part.name
    line.subtotal = calSubtotal(line)
    return true
  }

  /** Answers whether the line was taken; else the person knows why not. */
  async function acceptPart(line: PartLine): Promise<boolean> {
    if (!line.name?.trim()) return refuse('NEW_SALES.ADD_NAME')
    if (!hasAmounts(line)) return refuse(NO_NUMBER)
    line.quantity ||= 1
    if (unregistered(line) && !(await register(line))) return false
    const tag = stockTag(line)
    line.tags = [{ id: uid(), ...tag, name: t(tag.name), isSaved: true }]
    numbers(line)
    partLines.close(line)
    calculate()
    return true
  }
  function acceptLabour(line: LabourLine): boolean {
    if (!line.description?.trim()) return refuse('NEW_SALES.ADD_NAME_LABOR')
    if (!hasAmounts(line)) return refuse(NO_NUMBER)
    line.quantity ||= 1
    numbers(line)
    labourLines.close(line)
    calculate()
    return true
  }

  /** New lines without a name go; what else is open is accepted as it stands. */
  async function acceptParts(): Promise<boolean> {
    for (const line of parts.value.filter(partLines.isOpen))
      if (partLines.isNew(line) && !line.name?.trim()) partLines.takeOut(line)
      else if (!(await acceptPart(line))) return false
    return true
  }
  function acceptMasters(): boolean {
    for (const line of masters.value.filter(labourLines.isOpen))
      if (labourLines.isNew(line) && !line.description?.trim()) labourLines.takeOut(line)
      else if (!acceptLabour(line)) return false
    return true
  }

  /** Answers whether there is a new line; at most one waits to be filled in. */
  function addPart(): boolean {
    acceptMasters()
    if (partLines.waiting()) return false
    partLines.add({ measure: t(PART_MEASURES[0]!), quantity: 1, price: 0, subtotal: 0 })
    return true
  }
  async function addLabour(): Promise<boolean> {
    await acceptParts()
    if (labourLines.waiting()) return false
    labourLines.add({ description: '', quantity: 1, price: 0, subtotal: 0 })
    return true
  }

  async function pickedPart(line: PartLine, part: Part, byEnter: boolean): Promise<boolean> {
    Object.assign(line, pickPart(line, part, providers.value))
    calculate()
    return (byEnter || unregistered(line)) && acceptPart(line)
  }
  function pickedLabour(line: LabourLine, entry: Master) {
    Object.assign(line, pickLabour(line, entry))
    calculate()
  }

  const copy = <L extends PartLine | LabourLine>({ id: _, createdAt: __, toEdit: ___, ...line }: L) =>
    ({ ...line }) as L
  /** The price follows what is done to the lines of either kind. */
  const priced = <L extends PartLine | LabourLine>(lines: ReturnType<typeof useLines<L>>) => ({
    ...lines,
    duplicate(line: L) {
      lines.add(copy(line), false)
      calculate()
    },
    cancel(line: L) {
      lines.cancel(line)
      calculate()
    },
  })

  /** A line that the order has stored is only marked: the save of the screen takes it away. */
  async function removePart(line: PartLine) {
    if (!line.toEdit) partLines.takeOut(line)
    else if (!line.partId) line.toDelete = true
    else {
      const answer = await choose({
        title: 'BUDGETS.DELETE_PART',
        text: 'ALERTS.WHAT_DO_YOU_WANT',
        icon: 'info',
        buttons: { no: 'Common.CANCEL', take: 'Services.ONLY_DELETE', back: 'ALERTS.DELETE_AND_RETURN' },
      })
      if (answer !== 'take' && answer !== 'back') return
      line.toDelete = true
      if (answer === 'back') line.returnToInventory = true
    }
    calculate()
  }
  function removeLabour(line: LabourLine) {
    if (line.toEdit) line.toDelete = true
    else labourLines.takeOut(line)
    calculate()
  }

  const isSamePart = (line: PartLine) => {
    const was = partLines.before(line)
    return was?.partId === line.partId && was?.name === line.name
  }
  /** Gives every line its last form. Answers whether the repair may be saved. */
  async function closeLines(): Promise<boolean> {
    if (Number.isNaN(repair.value.price)) return refuse(NO_NUMBER)
    for (const line of parts.value)
      if (unregistered(line) && !((await register(line)) && (await acceptPart(line)))) return false
    // Accepting a stored part anew would have it ordered anew, though it may only have been looked at.
    for (const line of parts.value)
      if (partLines.isOpen(line) && !partLines.isNew(line) && isSamePart(line) && hasAmounts(line))
        partLines.close(line)
    if (!(await acceptParts()) || !acceptMasters()) return false
    for (const line of [...parts.value, ...masters.value]) numbers(line)
    return true
  }

  return {
    providers,
    employees,
    parts: {
      ...priced(partLines),
      shown: parts,
      accept: acceptPart,
      remove: removePart,
      pick: pickedPart,
    },
    masters: {
      ...priced(labourLines),
      shown: masters,
      accept: acceptLabour,
      remove: removeLabour,
      pick: pickedLabour,
    },
    addPart,
    addLabour,
    calculate,
    closeLines,
  }
}
export type EditedLines = ReturnType<typeof useRepair>
