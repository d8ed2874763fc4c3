interface Person {
  name?: string | null
  lastname?: string | null
}

export const fullName = (person: Person | null | undefined) =>
  [person?.name, person?.lastname].filter(Boolean).join(' ')

/** "A B" for Ana Belén Cruz. */
export const initials = (person: Person | null | undefined) =>
  fullName(person)
    .split(' ')
    .filter(Boolean)
    .slice(0, 2)
    .map((word) => word[0]!.toUpperCase())
    .join(' ')
