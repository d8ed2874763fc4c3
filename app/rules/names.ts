interface Person {
  name?: string | null
  lastname?: string | null
}

export const fullName = (person: Person | null | undefined) =>
  [person?.name, person?.lastname].filter(Boolean).join(' ')

interface Car {
  brand?: string | null
  subbrand?: string | null
  year?: string | number | null
  alias?: string | null
  color?: string | null
}

/** "Nissan Versa 2018", unless other fields are named, in their order. */
export const carName = (car: Car | null | undefined, ...fields: (keyof Car)[]) =>
  (fields.length ? fields : (['brand', 'subbrand', 'year'] as const))
    .map((field) => car?.[field])
    .filter(Boolean)
    .join(' ')

/** "A B" for Ana Belén Cruz. */
export const initials = (person: Person | null | undefined) =>
  fullName(person)
    .split(' ')
    .filter(Boolean)
    .slice(0, 2)
    .map((word) => word[0]!.toUpperCase())
    .join(' ')
