import type { Part } from '@api/models/inventory'

/** Whether there is less of a part than there should be. */
export const belowMinimum = {
  fields: ['stock', 'min'] satisfies (keyof Part)[],
  passes: ({ stock, min }: Pick<Part, 'stock' | 'min'>) => stock < (min ?? 0),
}

/** A new part like another, of which there is none yet. */
export function copyOf({ id: _, createdAt: __, averageCost: ___, ...part }: Part, suffix: string): Partial<Part> {
  return { ...part, name: part.name + suffix, stock: 0 }
}
