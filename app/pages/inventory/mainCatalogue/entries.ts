import type { DefaultPart } from '@api/models/catalogue'
import { isSame } from '@/core/screen/draft'
import type { PartForm } from '../parts/partForm'

const SEPARATOR = ', '

/** Each branch has brands, providers and families of its own: the main catalogue keeps their names. */
export function toEntry({ brand, provider, families, ...fields }: Partial<PartForm>) {
  return {
    ...fields,
    ...(brand !== undefined && { brand: brand?.name ?? null }),
    ...(provider !== undefined && { provider: provider?.name ?? null }),
    ...(families && { family: families.map(({ name }) => name).join(SEPARATOR) }),
  }
}

export function formOf(entry: DefaultPart): PartForm {
  const { brand, provider, family } = entry
  return {
    ...entry,
    brand: brand ? { name: brand } : null,
    provider: provider ? { name: provider } : null,
    families: family ? family.split(SEPARATOR).map((name) => ({ name })) : [],
  }
}

/** What the form has changed: that the record of a name was found is nothing new to the entry. */
export const changesOf = (entry: DefaultPart, changes: Partial<PartForm>) =>
  Object.fromEntries(
    Object.entries(toEntry(changes)).filter(([field, value]) => !isSame(value, entry[field as keyof DefaultPart])),
  ) as Partial<DefaultPart>
