import { Company } from '@api/models/accounts'
import { PartPartFamily, type Part } from '@api/models/inventory'
import type { Uploads } from '@/components/files/useUploads'
import type { Named } from '@/components/parts/named'
import { useForm } from '@/core/screen/form'
import { all } from '@/core/screen/steps'
import type { PartForm } from './partForm'
import { sendPhotos } from './partPhotos'

/** What a part is sent with: of a brand or provider without a record the server finds or makes one by its name. */
export function toPart({ brand, provider, families: _, ...fields }: Partial<PartForm>) {
  const nameOf = (named: Named | null) => (named && !named.id ? named.name : undefined)
  return {
    ...fields,
    ...(brand !== undefined && { partbrandId: brand?.id ?? null, brandString: nameOf(brand) }),
    ...(provider !== undefined && { providerId: provider?.id ?? null, providerString: nameOf(provider) }),
    updateKardex: true,
  }
}

/** Brings a part into the families chosen and out of those given up. Others may have moved it meanwhile. */
export async function linkFamilies(partId: number, chosen: Named[], before: Named[] = []) {
  const [part] = await Company.parts({ filter: { where: { id: partId }, include: 'partFamilies' } })
  const links = part?.partFamilies ?? []
  const within = (families: Named[], familyId?: number) => families.some(({ id }) => id === familyId)
  const given = links.filter(({ partFamilyId }) => within(before, partFamilyId) && !within(chosen, partFamilyId))
  const added = chosen.filter(({ id }) => !within(before, id) && !links.some(({ partFamilyId }) => partFamilyId === id))
  await all([
    ...given.map(({ id }) => PartPartFamily.destroyById({ id })),
    ...added.map(({ id }) => PartPartFamily.create({ partId, partFamilyId: id })),
  ])
}

interface Options {
  saved: (part: Part) => unknown
  photos?: Uploads
  /** The main catalogue lacks it too. */
  toMainCatalog?: boolean
}
/** A part that is new to the inventory. */
export const useNewPart = (start: PartForm, { saved, photos, toMainCatalog }: Options) =>
  useForm<PartForm, Part>(start, {
    holdsMore: () => !!photos?.queue.length,
    async save({ families = [], ...fields }, { store }) {
      const images = photos && (await sendPhotos(photos))
      const part = await store(Company.parts, undefined, { ...toPart(fields), images, toMainCatalog })
      if (families.length) await linkFamilies(part.id, families)
      return part
    },
    saved,
    done: 'ALERTS.SAVED_PART',
  })
