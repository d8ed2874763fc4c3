import { Company } from '@api/models/accounts'

/** The settings that the server keeps for each account, by type. */
export const ConfigItemsService = {
  async getItem<T>(configType: string): Promise<T | undefined> {
    return (await read(configType))?.data as T | undefined
  },

  /** Changes the item as it is stored at this moment, so that what a colleague saved meanwhile stays. */
  async setItem<T>(configType: string, change: (stored?: T) => T): Promise<T> {
    const item = await read(configType)
    const body = { configType, data: change(item?.data as T | undefined) }
    const saved = item
      ? await Company.configItems.updateById({ fk: item.id }, body)
      : await Company.configItems.create(body)
    return saved.data as T
  },
}

const read = async (configType: string) => (await Company.configItems({ filter: { where: { configType } } }))[0]

/** Percent of VAT that new documents start with: 16 only for those who are known to have set none. */
export async function taxRate(): Promise<number> {
  const item = await ConfigItemsService.getItem<{ value: number }>('TAX_RATE')
  // Else 0.07 would show as 7.000000000000001.
  return item ? Number((item.value * 100).toFixed(8)) : 16
}
