/** A brand, a provider or a family: a record, or a name that has none yet. */
export interface Named {
  id?: number
  name: string
}

/** What parts are told apart by, as relations of the account. */
export const kinds = {
  partbrands: {
    label: 'Common.BRAND',
    add: 'BRANDS.NEW_BRAND',
    made: 'ALERTS.BRAND_CREATED',
    where: undefined,
    fields: {},
  },
  providers: {
    label: 'Common.SUPPLIER',
    add: 'PROVIDERS_NEW.NEW_SUPPLIER',
    made: 'ALERTS.SUPPLIER_CREATED',
    where: undefined,
    /** What is asked for beside the name, with its label. */
    fields: {
      phone: 'Common.PHONE_NUMBER',
      category: 'PROVIDERS_NEW.SPECIALITY',
      address: 'PROVIDERS_NEW.DIRECTION',
    },
  },
  partFamilies: {
    label: 'PARTS_LIST.GRP_FAM',
    add: 'PARTS_LIST.ADD_NEW_FAM',
    made: 'ALERTS.GF_CREATED',
    where: { deleted: false },
    fields: {},
  },
}
export type Kind = keyof typeof kinds
