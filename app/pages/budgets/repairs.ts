import type { Repair } from '@api/models/services'

/** As many photos may a repair have. */
export const PHOTOS = 50

/** A repair while a screen shows or edits it. */
export interface EditedRepair extends Repair {
  /** Folded into its card. */
  showCard?: boolean
  /** Lacks a name or lines. */
  invalid?: boolean
  /** Does not count: shown faded. */
  noApproved?: boolean
  /** Copied from the catalogue or into it. */
  isFromCatalogue?: boolean
  /** Belongs to a quote record, which takes a deleted photo out at once. */
  budgetId?: number | null
  public?: boolean
  publicPrice?: number
}
