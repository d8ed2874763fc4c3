import { Company } from '@api/models/accounts'
import { ConfigData, type PivotLayout } from '@api/models/platform'
import type { ReceptionTemplate } from '@api/models/services'

/** What the settings hold, by their types on the server. */
interface ConfigItems {
  /** The VAT that new quotes start with: 0.16 for 16 %. */
  TAX_RATE: { value: number; ask: boolean }
  /** Where the workshop works with promissory notes. */
  promissoryNotesConfig: { services: boolean; invoices: boolean }
  /** The contract printed with orders, as HTML. */
  ADHESION_CONTRACT: string
  /** The workshop's own reception checklists. */
  RECEPTION_VALUES_TEMPLATES: ReceptionTemplate[]
  DYNAMIC_REPORTS_companies: PivotLayout
  DYNAMIC_REPORTS_employees: PivotLayout
}
type ConfigType = keyof ConfigItems

/** The last write of each type: the next one waits for it. */
const writing = new Map<string, Promise<unknown>>()

/** The settings that the server keeps for each account, by type. */
export const ConfigItemsService = {
  async getItem<K extends ConfigType>(configType: K): Promise<ConfigItems[K] | undefined> {
    return (await read(configType))?.data as ConfigItems[K] | undefined
  },

  /** Changes the item as it is stored at this moment, so that what a colleague saved meanwhile stays. */
  setItem<K extends ConfigType>(
    configType: K,
    change: (stored?: ConfigItems[K]) => ConfigItems[K],
  ): Promise<ConfigItems[K]> {
    const before = writing.get(configType) ?? Promise.resolve()
    const saved = before
      .catch(() => undefined)
      .then(() => write(configType, change as (stored: unknown) => ConfigItems[K]))
    writing.set(configType, saved)
    return saved
  },
}

/** The oldest one, should there be several. */
const read = async (configType: ConfigType) =>
  (await Company.configItems({ filter: { where: { configType }, order: 'id ASC' } }))[0]

async function write<T>(configType: ConfigType, change: (stored: unknown) => T): Promise<T> {
  const item = await read(configType)
  const body = { configType, data: change(item?.data) }
  if (item) return (await Company.configItems.updateById({ fk: item.id }, body)).data as T
  const created = await Company.configItems.create(body)
  // A colleague's first write may have come between: both then go into the one that everybody reads.
  return (await read(configType))?.id === created.id ? (created.data as T) : write(configType, change)
}

/** Percent of VAT that new documents start with: 16 only for those who are known to have set none. */
export async function taxRate(): Promise<number> {
  const item = await ConfigItemsService.getItem('TAX_RATE')
  // Else 0.07 would show as 7.000000000000001.
  return item ? Number((item.value * 100).toFixed(8)) : 16
}

/** The workshop's own one, else what the server proposes. */
export const adhesionContract = async (): Promise<string> =>
  (await ConfigItemsService.getItem('ADHESION_CONTRACT')) ?? (await ConfigData.getAdhesionContract()).contract
