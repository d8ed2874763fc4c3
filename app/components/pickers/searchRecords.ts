import { searchService } from '@/core/account/search'
import { currentUser } from '@/core/account/session'
import { waitFor } from '@/core/screen/action'
import { toast } from '@/core/screen/toasts'

/** Records write a number as "(555)210-3344", people as they hear it: its groups are found in both. */
const phoneGroups = (typed: string[]) =>
  /^\d*(\d{3})(\d{3})(\d{4})$/.exec(typed.join('').replace(/[()+-]/g, ''))?.slice(1)

/** Finds customers or vehicles of the workshop by typed words; single letters would fit nearly all of them. */
export const searchRecords =
  <T extends 'customer' | 'vehicle'>(type: T) =>
  async (typed: string[]) => {
    const number = type === 'customer' && phoneGroups(typed)
    const words = number || typed.map((word) => word.toLowerCase()).filter((word) => word.length > 1)
    try {
      return await waitFor(() => searchService.search(type, words, { account: currentUser.companyId }))
    } catch (error) {
      // Silence would look like a customer who is not registered yet.
      toast('Common.DEFAULT_ERROR_MSG', { title: 'Common.ERROR', kind: 'error' })
      throw error
    }
  }
