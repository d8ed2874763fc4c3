import type { Inspection } from '@api/models/vehicles'
import { BATTERY_BANDS } from '@/tables/bikeInspection'

/** What a voltage says of the battery. */
export function chargeOf(volts: number | undefined) {
  const holds = ({ min = -Infinity, max = Infinity }) => volts !== undefined && volts >= min && volts <= max
  const { percentage, resultClass } = BATTERY_BANDS.find(holds) ?? BATTERY_BANDS.at(-1)!
  return { percentage, resultClass }
}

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
