import { expect, test } from 'vitest'
import { qualification } from './survey'

test.each([
  [['1', '1', '1'], 1.4],
  [['2', '3', '2'], 3.2],
  [['3', '5', '3'], 5],
  [[5, 5, 5], 7.2],
  [[10, 10, 10], 14.4],
])('the answers %j make %d', ([generalService, personnel, recommendation], mark) => {
  expect(qualification({ generalService, personnel, recommendation })).toBe(mark)
})
