import type { LabourLine, PartLine } from '@api/models/services'
import { changesOf } from '@/core/screen/draft'
import { calSubtotal } from '@/rules/repair'

/** What was changed of a line, for the line as it stands now: a colleague may have changed its price or quantity. */
export function changesOfLine<L extends PartLine | LabourLine>(line: L, before: L, now: L): Partial<L> {
  const changes = changesOf(line, before) as Partial<L>
  const isComputed = 'subtotal' in changes && line.subtotal === calSubtotal(line)
  return isComputed ? { ...changes, subtotal: calSubtotal({ ...now, ...changes }) } : changes
}
