import { computed, ref, toValue, type MaybeRefOrGetter } from 'vue'
import { Brand } from '@api/models/vehicles'
import { edition } from '@/core/platform/edition'
import { useLatest } from '@/core/screen/latest'

const names = (entries: readonly { name: string }[] = []) => entries.map(({ name }) => name)

/** What the vehicle forms offer for a type of vehicle, from the edition's fixed list or the server's catalogue. */
export function useMakes(type: MaybeRefOrGetter<number | undefined>) {
  const catalogue = edition.brands ?? Brand.find().result
  const ofType = computed(() => catalogue.filter(({ vehicleType }) => vehicleType === toValue(type)))
  const makes = computed(() => names(ofType.value))

  const subtypes = computed(() => {
    const code = toValue(type)
    const title = code && edition.vehicles_type_list[code]
    if (!title) return []
    // A boat has no categories of its own.
    return edition.vehicle_types.find((entry) => entry.type === code)?.subtypes ?? [{ title, type: code }]
  })

  const models = ref<string[]>([])
  const latest = useLatest()
  /** Offers the models of a make. Rejects for one that the catalogue lacks; the models offered then stay. */
  async function readModels(make: string): Promise<void> {
    const entry = edition.brands
      ? edition.brands.find(({ name, vehicleType }) => name === make && vehicleType === toValue(type))
      : await latest(() =>
          Brand.findOne({ filter: { where: { name: make, vehicleType: toValue(type) }, include: 'subbrands' } }),
        )
    models.value = names(entry?.subbrands)
  }
  return { makes, models, subtypes, readModels }
}
