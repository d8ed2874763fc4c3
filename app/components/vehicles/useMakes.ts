import { computed, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { ApiError } from '@api/http'
import { Brand } from '@api/models/vehicles'
import { edition } from '@/core/platform/edition'
import { useLoad } from '@/core/screen/load'

const names = (entries: readonly { name: string }[] = []) => entries.map(({ name }) => name)

/**
 * What the vehicle forms offer for a type of vehicle and a make. It comes from the server's catalogue, and from the
 * edition's own list where there is one, unless the `standard` is asked for. A `make` that is undefined leaves the models
 * as they are.
 */
export function useMakes(
  type: MaybeRefOrGetter<number | undefined>,
  make: MaybeRefOrGetter<string | undefined>,
  { standard }: { standard?: boolean } = {},
) {
  const own = standard ? undefined : edition.brands
  const ofType = ({ vehicleType }: { vehicleType: number }) => vehicleType === toValue(type)

  const catalogue = useLoad<readonly Pick<Brand, 'name' | 'vehicleType'>[]>(async (show) => {
    // A failure is told, and the make can be typed meanwhile.
    show(() => [])
    return own ?? (await Brand.find())
  })
  const makes = computed(() => names(catalogue.data?.filter(ofType)))

  const subtypes = computed(() => {
    const code = toValue(type)
    const title = code && edition.vehicles_type_list[code]
    if (!title) return []
    // A boat has no categories of its own.
    return edition.vehicle_types.find((entry) => entry.type === code)?.subtypes ?? [{ title, type: code }]
  })

  /** Null for a make that the catalogue lacks. */
  const found = useLoad<string[] | null>(async (show) => {
    show(() => [])
    const name = toValue(make)
    if (!name) return []
    if (own) return names(own.filter(ofType).find((entry) => entry.name === name)?.subbrands)
    try {
      const where = { name, vehicleType: toValue(type) }
      return names((await Brand.findOne({ filter: { where, include: 'subbrands' } })).subbrands)
    } catch (error) {
      if (error instanceof ApiError && error.status === 404) return null
      throw error
    }
  })
  watch([() => toValue(type), () => toValue(make)], ([, name]) => {
    if (name !== undefined) void found.reload()
  })
  const models = computed(() => (found.loading || found.failed ? [] : (found.data ?? [])))
  /** The catalogue lacks the make: somebody typed it, and most likely its model too. */
  const isForeign = computed(() => !found.loading && found.data === null)

  return { makes, models, subtypes, isForeign }
}
