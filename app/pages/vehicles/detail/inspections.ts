import type { Inspection } from '@api/models/vehicles'

const isOf =
  ({ createdAt }: Inspection) =>
  (other: Inspection) =>
    +new Date(other.createdAt) === +new Date(createdAt)

/** The stored list with an inspection that is new or was changed. */
export const withInspection = (stored: Inspection[], inspection: Inspection): Inspection[] =>
  stored.some(isOf(inspection))
    ? stored.map((other) => (isOf(inspection)(other) ? inspection : other))
    : [...stored, inspection]

export const withoutInspection = (stored: Inspection[], inspection: Inspection): Inspection[] =>
  stored.filter((other) => !isOf(inspection)(other))
