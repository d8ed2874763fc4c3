import { computed, type Ref } from 'vue'
import { uid } from 'quasar'
import type { Master } from '@api/models/catalogue'
import type { Part } from '@api/models/inventory'
import type { LabourLine, PartLine } from '@api/models/services'
import { useLines } from '@/components/tables/useLines'
import { t } from '@/core/language'
import { choose } from '@/core/questions'
import { currentUser } from '@/core/session'
import { toast } from '@/core/toasts'
import { pickLabour, pickPart } from '@/rules/lines'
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

/** The lines of a repair and what is done with them. `changed` is told whenever its price may be another. */
export function useRepair(repair: Ref<EditedRepair>, changed: () => void) {
  const { providers, employees } = usePeople()
  const partLines = useLines<PartLine>(() => (repair.value.parts ??= []))
  const labourLines = useLines<LabourLine>(() => (repair.value.masters ??= []))
  const parts = computed(() => shown(repair.value.parts))
  const masters = computed(() => shown(repair.value.masters))

  function calculate() {
    repair.value.price = calculatePackPrice(repair.value)
    changed()
  }

  const unregistered = (line: PartLine) => needsStock() && !line.partId
  /** Offers to take the part into the inventory. Answers whether the line has one now. */
  async function register(line: PartLine): Promise<boolean> {
    const answer = await choose({
      title: 'ALERTS.STOCK_W_STOCK',
      text: 'ALERTS.PART_NOT_IN_YOUR_INVENTORY',
      icon: 'warning',
      buttons: { no: 'Common.CANCEL', yes: 'Common.ACCEPT' },
    })
    const part = answer === 'yes' && (await openNewPart(line as Partial<Part>))
    if (!part) return false
    const { id: partId, stock, min, max, price, cost, providerId } = part
    Object.assign(line, { partId, stock, min, max, price, cost, providerId, createdAt: new Date() })
    line.subtotal = calSubtotal(line)
    return true
  }

  async function acceptPart(line: PartLine) {
    if (!line.name?.trim()) return toast('NEW_SALES.ADD_NAME', { kind: 'error' })
    line.quantity ||= 1
    if (unregistered(line) && !(await register(line))) return
    const tag = stockTag(line)
    line.tags = [{ id: uid(), ...tag, name: t(tag.name), isSaved: true }]
    numbers(line)
    partLines.close(line)
    calculate()
  }
  function acceptLabour(line: LabourLine) {
    if (!line.description?.trim()) return toast('NEW_SALES.ADD_NAME_LABOR', { kind: 'error' })
    line.quantity ||= 1
    numbers(line)
    labourLines.close(line)
    calculate()
  }

  /** A new line without a name goes; what else is open is taken as it stands. */
  async function closeParts() {
    for (const line of parts.value.filter(partLines.isOpen))
      if (line.name?.trim()) await acceptPart(line)
      else partLines.takeOut(line)
  }
  function closeLabour() {
    for (const line of masters.value.filter(labourLines.isOpen))
      if (line.description?.trim()) acceptLabour(line)
      else labourLines.takeOut(line)
  }

  function addPart(root?: HTMLElement | null) {
    closeLabour()
    if (!partLines.waiting()) partLines.add({ measure: t(PART_MEASURES[0]!), quantity: 1, price: 0, subtotal: 0 })
    return partLines.flash(root)
  }
  async function addLabour(root?: HTMLElement | null) {
    await closeParts()
    if (!labourLines.waiting()) labourLines.add({ description: '', quantity: 1, price: 0, subtotal: 0 })
    return labourLines.flash(root)
  }

  async function pickedPart(line: PartLine, part: Part, byEnter: boolean) {
    Object.assign(line, pickPart(line, part, providers.value))
    if (part.isDefault) delete line.partId
    if (byEnter || unregistered(line)) await acceptPart(line)
  }
  const pickedLabour = (line: LabourLine, entry: Master) => Object.assign(line, pickLabour(line, entry))

  const copy = <L extends PartLine | LabourLine>({ id: _, createdAt: __, toEdit: ___, ...line }: L) =>
    ({ ...line }) as L
  function duplicatePart(line: PartLine) {
    partLines.add(copy(line), false)
    calculate()
  }
  function duplicateLabour(line: LabourLine) {
    labourLines.add(copy(line), false)
    calculate()
  }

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

  /** Gives every line its last form. Answers whether the repair may be saved. */
  async function closeLines(): Promise<boolean> {
    for (const line of parts.value.filter(({ name }) => !name?.trim())) if (!line.id) partLines.takeOut(line)
    for (const line of masters.value.filter(({ description }) => !description?.trim()))
      if (!line.id) labourLines.takeOut(line)
    for (const line of parts.value) if (unregistered(line) && !(await register(line))) return false
    await closeParts()
    closeLabour()
    for (const line of [...parts.value, ...masters.value]) numbers(line)
    return true
  }

  return {
    providers,
    employees,
    parts: {
      ...partLines,
      shown: parts,
      accept: acceptPart,
      duplicate: duplicatePart,
      remove: removePart,
      pick: pickedPart,
    },
    masters: {
      ...labourLines,
      shown: masters,
      accept: acceptLabour,
      duplicate: duplicateLabour,
      remove: removeLabour,
      pick: pickedLabour,
    },
    addPart,
    addLabour,
    calculate,
    closeLines,
  }
}
export type RepairLines = ReturnType<typeof useRepair>
