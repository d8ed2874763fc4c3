import { computed, ref, watch } from 'vue'
import { nameOf, type Column } from './useRecords'

/** Which columns a table shows: those that it begins with, until the user chooses. */
export function useColumns<T>(columns: () => Column<T>[], filters: Record<string, string | undefined>) {
  const atFirst = computed(() =>
    columns()
      .filter((column) => column.show !== false)
      .map(nameOf),
  )
  const chosen = ref(atFirst.value)
  watch(atFirst, (now, before) => {
    const kept = chosen.value.filter((name) => now.includes(name) || !before.includes(name))
    chosen.value = [...new Set([...kept, ...now.filter((name) => !before.includes(name))])]
  })
  // Nobody would find out why rows are missing.
  watch(chosen, (now, before) => {
    for (const name of before) if (!now.includes(name)) filters[name] = ''
  })

  /** What the user can switch on and off. */
  const offered = computed(() =>
    columns()
      .filter((column) => !column.fixed)
      .map((column) => ({ name: nameOf(column), title: column.title })),
  )
  const visible = computed(() => columns().filter((column) => column.fixed || chosen.value.includes(nameOf(column))))
  /** The first column of a phone's card. */
  const heading = computed(() => {
    const onCard = visible.value.filter((column) => column.card)
    return onCard.sort((one, other) => Number(one.card) - Number(other.card))[0]
  })
  return { chosen, offered, visible, heading }
}
