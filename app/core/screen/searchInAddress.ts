import { onScopeDispose, ref, watch } from 'vue'
import { debounce } from 'quasar'
import { param, setQuery } from './navigation'

/** What a list is searched for, kept in the address: it outlives a reload and the way back. */
export function useSearchInAddress(name = 'search') {
  const search = ref(param(name) ?? '')
  // Browsers take their time to change an address, and refuse to do so too often.
  const keep = debounce(() => setQuery({ [name]: search.value }), 150)
  watch(search, () => keep())
  onScopeDispose(keep.cancel)
  return search
}
