import type { PartLine, Tag } from '@api/models/services'

/** Says whether a part must still be bought, judged by the stock that was known when it was picked. */
export const stockTag = ({ stock = 0, quantity = 1 }: PartLine): { name: string; color: string } =>
  stock - quantity < 0
    ? { name: 'SERVICES_PARTS.NEED_ORDER', color: 'salmon' }
    : { name: 'SERVICES_PARTS.WAITING', color: 'sandybrown' }

/** A tag as it is stored, named in the language in use. */
export const newTag = ({ name, color }: Pick<Tag, 'name' | 'color'>): Tag => ({
  id: crypto.randomUUID(),
  name,
  color,
  isSaved: true,
})

/**
 * Says how far a part has come, once: the tag takes the place of the first one named like any of `replaced`, else it
 * stands at the end.
 */
export function setTag(tags: Tag[] | null | undefined, tag: Tag, replaced: string[]): Tag[] {
  const now = tags ?? []
  const followed = now.find(({ name }) => replaced.includes(name))
  if (followed) return now.filter(({ name }) => name !== tag.name).map((each) => (each === followed ? tag : each))
  return now.some(({ name }) => name === tag.name) ? now : [...now, tag]
}
