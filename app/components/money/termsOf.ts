import type { PromissoryNote } from '@api/models/finance'
import { Overtaken } from '@/core/screen/action'
import { percentLeft, percentPaid, shareOf } from '@/rules/payments'
import type { Terms } from './NoteFields.vue'

/**
 * The terms of a note as they go out: what was changed here, on top of what a colleague has made of it. `notes` are those
 * that divide the total now.
 */
export function termsOf(changes: Terms, total: number, notes: PromissoryNote[] = [], note?: PromissoryNote) {
  const { days, dueDate, percentage = 0 }: Terms = { ...notes.find(({ id }) => id === note?.id), ...changes }
  return {
    terms: { days, dueDate: dueDate!, percentage, amount: shareOf(total, percentage) },
    /** Right before they are stored: the other notes may leave less of the total than the dialog showed. */
    async check() {
      if (percentage > percentLeft(notes, note) || percentage < percentPaid(total, notes, note))
        throw new Overtaken('Services.PROMISSORY_NOTES_UPDATE_FIRST')
    },
  }
}
