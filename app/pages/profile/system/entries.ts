import type { StatusEntry } from '@api/models/accounts'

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

/** The list as it is stored. Whether an entry asks for an opinion is set elsewhere, perhaps meanwhile. */
export const storedForm = (entries: DraftEntry[], now: StatusEntry[] = entries): StatusEntry[] =>
  entries.map(({ id, description, show, original_order, sendSurvey }, order) => {
    const survey = (now.find((entry) => entry.id === id) ?? { sendSurvey }).sendSurvey
    return {
      id,
      description,
      show,
      order,
      ...(isBuiltIn({ original_order } as StatusEntry) && { original_order }),
      ...(survey !== undefined && { sendSurvey: survey }),
    }
  })
