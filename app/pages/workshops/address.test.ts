import { expect, test } from 'vitest'
import { branchEmail } from './address'

test.each([
  [0, 'taller-01@example.com'],
  [3, 'taller-04@example.com'],
  [10, 'taller-011@example.com'],
])('after %i branches the next one logs in as %s', (branches, email) => {
  expect(branchEmail('taller@example.com', branches)).toBe(email)
})
