import type { Survey } from '@api/models/services'

/** A customer's mark, from three of the answers. Those on scales of ten reach 14.4. */
export function qualification({ generalService, personnel, recommendation }: Partial<Survey>): number {
  const sum = 11.11 * Number(generalService) + (33.34 / 5) * Number(personnel) + 11.11 * Number(recommendation)
  return Math.round((sum / 20) * 10) / 10
}

/** What all customers who gave a mark think of the workshop, with at most one decimal; 0 if there are none. */
export function averageMark(marks: (number | undefined)[]): number {
  const given = marks.map(Number).filter(Boolean)
  const mean = given.reduce((all, mark) => all + mark, 0) / given.length
  return given.length ? Math.round(mean * 10) / 10 : 0
}
