import { computed, shallowRef } from 'vue'
import { useLatest } from '@/core/screen/latest'
import { searchService } from '@/core/account/search'
import { currentUser } from '@/core/account/session'

/**
 * Stored records that look like the one being typed, so that nobody is registered twice. Call `findSimilar` whenever
 * the words change; it asks once one of them has three letters.
 */
export function useSimilar<T extends 'customer' | 'vehicle'>(type: T, words: () => string[], include?: string[]) {
  const latest = useLatest()
  const find = () => searchService.search(type, words(), { account: currentUser.companyId, include })
  const found = shallowRef<Awaited<ReturnType<typeof find>>>([])

  async function findSimilar() {
    if (words().some((word) => word.length >= 3)) found.value = await latest(find).catch(() => found.value)
  }
  const typed = computed(() => words().join(' ').trim())
  const similar = computed(() => (typed.value ? found.value : []))
  return { typed, similar, findSimilar }
}
