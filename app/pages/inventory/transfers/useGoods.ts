import type { Part, TransferItems } from '@api/models/inventory'
import { useLines } from '@/components/lines/useLines'
import { toast } from '@/core/screen/toasts'
import { convertToNumber } from '@/rules/money'

export type Line = Partial<TransferItems>

const refuse = (reason: string) => {
  toast(reason, { kind: 'error' })
  return false
}

/** The parts of a transfer while they are edited: each a part of the sender's stock, and none twice. */
export const useGoods = (lines: () => Line[]) =>
  useLines<Line, Part>(lines, {
    text: 'name',
    nameless: 'ALERTS.CHOOSE_REPAIR',
    button: 'NEW_SALES.ADD_PART',
    blank: () => ({ quantity: 1, price: 0 }),
    goesOn: true,
    changed: () => undefined,
    admit(line) {
      if (!line.partId || line.isDefault) return refuse('ALERTS.CHOOSE_REPAIR')
      if (!line.id && !((line.stock ?? 0) >= (line.quantity ?? 1))) return refuse('ALERTS.NO_STOCK')
      if (line.id) line.toEdit = true
      return true
    },
    pick(line, { id: partId, name, cost, price, guarantee, stock, sku, measure, isDefault }, byEnter) {
      if (lines().some((other) => other !== line && other.partId === partId)) {
        toast('ALERTS.REPAIR_INLIST', { kind: 'warning' })
        return 'refused'
      }
      const amounts = { cost: convertToNumber(cost), price: convertToNumber(price) }
      Object.assign(line, { partId, name, guarantee, stock, sku, measure, isDefault, ...amounts })
      return byEnter
    },
  })
