import { computed, reactive, watch } from 'vue'
import { Company } from '@api/models/accounts'
import { Kardex, type KardexFilters, type Part, type Partbrand, type PartFamily } from '@api/models/inventory'
import type { PosCashier, Turn } from '@api/models/sales'
import { useSearchRange } from '@/components/fields/ranges'
import { groupAccounts } from '@/core/account/group'
import { useLoad } from '@/core/screen/load'
import { cents } from '@/rules/money'

/** What left the stock with an order or a sale. */
export type Exit = Kardex & { total: number }

/** What the exits are narrowed to. Nothing chosen restricts nothing. */
interface Chosen {
  branches?: Company[]
  types?: number[]
  salesChannels?: number[]
  orderTypes?: number[]
  part: Part | null
  families?: PartFamily[]
  brand: Partbrand | null
  cashier: PosCashier | null
  turn: Turn | null
}
const SERVICE = 1
const SALE = 2
export const EXIT_TYPES = [SERVICE, SALE]

const atFirst = (): Chosen => ({
  branches: [],
  types: EXIT_TYPES,
  salesChannels: [],
  orderTypes: [],
  part: null,
  families: [],
  brand: null,
  cashier: null,
  turn: null,
})
const idsOf = (records: { id: number }[] = []) => records.map(({ id }) => id)

const filtersOf = (chosen: Chosen): KardexFilters => ({
  companyIds: idsOf(chosen.branches),
  partIds: [],
  userIds: [],
  createdBy: null,
  movementTypes: chosen.types ?? [],
  salesChannel: chosen.salesChannels ?? [],
  orderType: chosen.orderTypes ?? [],
  familyIds: idsOf(chosen.families),
  partSku: chosen.part?.sku || null,
  brand: chosen.brand?.name ?? null,
  cashierId: chosen.cashier?.id ?? null,
  turnId: chosen.turn?.id ?? null,
})

/** Channels belong to sales and kinds of order to orders: those of a type that is not looked for are dropped. */
function settle(chosen: Chosen) {
  if (!chosen.types?.length) chosen.types = EXIT_TYPES
  if (!chosen.types.includes(SERVICE)) chosen.orderTypes = []
  if (!chosen.types.includes(SALE)) chosen.salesChannels = []
}

async function readChoices() {
  const named = { fields: { id: true, name: true }, order: 'name ASC' } as const
  const seller = { relation: 'seller', scope: { fields: { id: true, name: true } } } as const
  const turns = { relation: 'turns', scope: { include: seller, order: 'loginDate DESC' } } as const
  const [branches, brands, families, cashiers] = await Promise.all([
    groupAccounts(),
    Company.partbrands({ filter: named }),
    Company.partFamilies({ filter: named }),
    Company.cashiers({ filter: { where: { deleted: false }, include: [turns], order: 'name ASC' } }),
  ])
  return { branches, brands, families, cashiers }
}

/** The exits that the server finds: at first those of this month, then whenever they are asked for. */
export function useSalesReport() {
  const days = useSearchRange(() => (exits.data = undefined))
  const chosen = reactive(atFirst()) as Chosen
  // A shift belongs to its register.
  watch(
    () => chosen.cashier,
    () => (chosen.turn = null),
  )
  const exits = useLoad(async () => {
    settle(chosen)
    const { part } = chosen
    const { data } = await Kardex.getKardex({ filters: { ...filtersOf(chosen), date: days.current() } })
    // The server knows parts by their SKU: for one without it, it gives the exits of all.
    const found = part && !part.sku ? data.filter(({ partId }) => partId === part.id) : data
    return found.map((exit): Exit => ({ ...exit, total: cents((exit.price ?? 0) * exit.quantity) }))
  })

  function search() {
    // What was found before must not stand under other filters.
    exits.data = undefined
    return exits.reload()
  }
  function reset() {
    Object.assign(chosen, atFirst())
    days.reset()
    return search()
  }
  const total = computed(() => exits.data?.reduce((sum, exit) => sum + exit.total, 0))
  const isNarrowed = computed(() => JSON.stringify(chosen) !== JSON.stringify(atFirst()))
  return { range: days.range, chosen, exits, total, choices: useLoad(readChoices), search, reset, isNarrowed }
}
