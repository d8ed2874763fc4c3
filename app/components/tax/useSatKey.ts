import { computed, ref, shallowRef, watch } from 'vue'
import { Satclaves, Subclasesat } from '@api/models/catalogue'
import type { Where } from '@api/resource'
import { useLatest } from '@/core/screen/latest'

export interface Entry {
  key: string
  name: string
}

type Code = 'cve_division' | 'cve_grupo' | 'cve_clase'
type Name = 'Division' | 'Grupo' | 'Clase'
/** The catalogue repeats a division and a group in the row of each of their classes. */
async function readLevel(where: Where<Satclaves>, code: Code, name: Name): Promise<Entry[]> {
  const rows = await Satclaves.find({ filter: { where, order: `${name} ASC` } })
  return [...new Map(rows.map((row) => [row[code], { key: row[code], name: row[name] }])).values()]
}
/** A key belongs to the class with the same first six digits. */
async function readSubclasses(classKey: string): Promise<Entry[]> {
  const where = { c_ClaveProdServ: { like: `%${classKey.slice(0, -2)}%` } }
  return (await Subclasesat.find({ filter: { where, order: 'descripcion ASC' } }))
    .map((row) => ({ key: row.c_ClaveProdServ, name: row.descripcion }))
    .filter(({ key }) => key !== classKey)
}
async function classExists(key: string): Promise<boolean> {
  const where = { cve_clase: { like: `${key.slice(0, 6)}00` } }
  return (await Satclaves.find({ filter: { where, limit: 1 } })).length > 0
}

/** One level of the catalogue: its choices hang on what was chosen above. */
function useLevel(read: (above: string) => Promise<Entry[]>) {
  const options = shallowRef<Entry[]>([])
  const chosen = shallowRef<Entry | null>()
  const latest = useLatest()
  const load = (above: string) =>
    latest(() => read(above)).then(
      (entries) => (options.value = entries),
      () => undefined,
    )
  return { options, chosen, load }
}

const isKey = (text: string) => /^\d{8}$/.test(text)

/** A key of eight digits, typed or found by walking down the catalogue. */
export function useSatKey(start = '') {
  const key = ref(start)
  /** Whether the catalogue has the key, once that is known. */
  const known = ref(start ? true : undefined)
  const valid = computed(() => isKey(key.value) && known.value === true)

  function take(entry: Entry) {
    key.value = entry.key
    known.value = true
  }
  async function type(text: string) {
    key.value = text
    known.value = undefined
    if (text.length !== 8) return
    const exists = isKey(text) && (await classExists(text).catch(() => undefined))
    if (key.value === text) known.value = exists
  }

  const division = useLevel(() => readLevel({ Tipo: 'Producto' }, 'cve_division', 'Division'))
  const group = useLevel((cve_division) => readLevel({ cve_division }, 'cve_grupo', 'Grupo'))
  const satClass = useLevel((cve_grupo) => readLevel({ cve_grupo }, 'cve_clase', 'Clase'))
  const subclass = useLevel(readSubclasses)
  void division.load('')
  watch(division.chosen, (entry) => entry && group.load(entry.key))
  watch(group.chosen, (entry) => entry && satClass.load(entry.key))
  watch(satClass.chosen, (entry) => {
    if (!entry) return
    take(entry)
    void subclass.load(entry.key)
  })
  watch(subclass.chosen, (entry) => take((entry ?? satClass.chosen.value)!))

  return { key, known, valid, type, division, group, satClass, subclass }
}
