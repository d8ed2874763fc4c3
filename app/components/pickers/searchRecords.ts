import { searchService } from '@/core/account/search'
import { currentUser } from '@/core/account/session'
import { toast } from '@/core/screen/toasts'

/** Finds customers or vehicles of the workshop by typed words; single letters would fit nearly all of them. */
export const searchRecords =
  <T extends 'customer' | 'vehicle'>(type: T) =>
  async (typed: string[]) => {
    const words = typed.map((word) => word.toLowerCase()).filter((word) => word.length > 1)
    try {
      return await searchService.search(type, words, { account: currentUser.companyId })
    } catch (error) {
      // Silence would look like a customer who is not registered yet.
      toast('Common.DEFAULT_ERROR_MSG', { title: 'Common.ERROR', kind: 'error' })
      throw error
    }
  }
