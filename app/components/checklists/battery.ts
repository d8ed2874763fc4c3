import { BATTERY_BANDS } from '@/tables/bikeInspection'

/** What a voltage says of the battery. */
export function chargeOf(volts: number | undefined) {
  const holds = ({ min = -Infinity, max = Infinity }) => volts !== undefined && volts >= min && volts <= max
  const { percentage, resultClass } = BATTERY_BANDS.find(holds) ?? BATTERY_BANDS.at(-1)!
  return { percentage, resultClass }
}
