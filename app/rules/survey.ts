import type { Survey } from '@api/models/services'

/** A customer's mark, from three of the answers. Those on scales of ten reach 14.4. */
export function qualification({ generalService, personnel, recommendation }: Partial<Survey>): number {
  const sum = 11.11 * Number(generalService) + (33.34 / 5) * Number(personnel) + 11.11 * Number(recommendation)
  return Math.round((sum / 20) * 10) / 10
}
