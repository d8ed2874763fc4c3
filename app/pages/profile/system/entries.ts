import type { StatusEntry } from '@api/models/accounts'
import { merge } from '@/core/screen/draft'

/** A status while the list is edited. */
export interface DraftEntry extends StatusEntry {
  /** Its name may be typed. */
  open?: boolean
  /** Made in this editing. */
  added?: boolean
  /** Its name before that was typed over. */
  before?: string
}

/** Every workshop has them: they are neither moved nor renamed, hidden or removed. */
export const isBuiltIn = ({ original_order }: StatusEntry) => (original_order ?? -1) >= 0

export const newEntry = (entries: StatusEntry[]): DraftEntry => ({
  id: Math.max(-1, ...entries.map(({ id }) => id)) + 1,
  description: '',
  show: true,
  order: (entries.at(-1)?.order ?? -1) + 1,
  added: true,
  open: true,
})

/** The list as it is stored. */
export const storedForm = (entries: DraftEntry[]): StatusEntry[] =>
  entries.map(({ id, description, show, original_order, sendSurvey }, order) => ({
    id,
    description,
    show,
    order,
    ...(isBuiltIn({ original_order } as StatusEntry) && { original_order }),
    ...(sendSurvey !== undefined && { sendSurvey }),
  }))

/** The list as it was edited since it was read as `before`, brought into what colleagues have made of it `now`. */
export function mergeEntries(before: StatusEntry[], entries: DraftEntry[], now: StatusEntry[]): StatusEntry[] {
  const own = [...entries]
  const added = now.filter((entry) => !before.some(({ id }) => id === entry.id))
  for (const [place, entry] of own.entries())
    // Orders may have the status of a colleague's already.
    if (added.some(({ id, description }) => id === entry.id && description !== entry.description))
      own[place] = { ...entry, id: newEntry([...own, ...now]).id }
  return storedForm(merge(storedForm(before), storedForm(own), storedForm(now)))
}
