import { ref, type Ref } from 'vue'
import { guardWork } from '@/core/screen/unsaved'
import { withoutMarks } from './editedRepair'
import type { EditedRepair } from './repairs'
import { useOwner, type Owned } from './useOwner'
import { useRepairs } from './useRepairs'

interface Quoted extends Owned {
  price?: number
  labour?: number
  partsPrice?: number
  mastersPrice?: number
}
interface Options {
  /** Those of the record, as they are edited. */
  repairs: () => EditedRepair[]
  /** Works out the record's sums and its price. */
  calculate: () => void
  /** What each new repair is marked with. */
  added?: () => Partial<EditedRepair>
  /** What a repair is called that nobody has named yet. */
  newName?: () => string
}

/**
 * A quote or an order while its repairs are put together: for whom, what is done, what it costs. `<QuoteForm :form>`
 * draws it. Call `begin` once the record is there: from then on the screen asks before work is lost.
 */
export function useQuoteForm<T extends Quoted>(
  record: Ref<T | undefined>,
  { repairs, calculate, added = () => ({}), newName }: Options,
) {
  const editors = useRepairs(repairs, added, calculate, newName)
  const owner = useOwner(record)

  /** Something was typed, or a photo chosen. */
  const typed = ref(false)
  /** Everything that a save would send, and how it was when the screen had read it. */
  const content = () => JSON.stringify(record.value, withoutMarks)
  let untouched: string | undefined
  function begin() {
    calculate()
    void owner.readVehicles().then(() => (untouched = content()))
  }
  const letGo = guardWork(() => typed.value || (!!untouched && content() !== untouched))

  return { record, repairs, calculate, ...editors, ...owner, typed, begin, letGo }
}
export type QuoteFormState = ReturnType<typeof useQuoteForm<Quoted>>
