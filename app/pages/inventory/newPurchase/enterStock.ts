import type { Stockentry } from '@api/models/inventory'
import { allOf } from '@/core/screen/steps'
import { toast } from '@/core/screen/toasts'
import { admitLine } from '../admitLine'

/**
 * Takes lines that are there already into the stock, as the last step of a purchase: from then on nobody can correct
 * their quantity. The purchase stands also if that fails.
 */
export async function enterStock(entries: Stockentry[]): Promise<void> {
  try {
    await allOf(entries, admitLine)
  } catch {
    const again = { button: 'App.Files.RETRY', onTap: () => void enterStock(entries) }
    toast('App.Purchases.NOT_ENTERED', { kind: 'error', closable: true, ...again })
  }
}
