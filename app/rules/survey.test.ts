import { expect, test } from 'vitest'
import { averageMark, qualification } from './survey'

test.each([
  [['1', '1', '1'], 1.4],
  [['2', '3', '2'], 3.2],
  [['3', '5', '3'], 5],
  [[5, 5, 5], 7.2],
  [[10, 10, 10], 14.4],
])('the answers %j make %d', ([generalService, personnel, recommendation], mark) => {
  expect(qualification({ generalService, personnel, recommendation })).toBe(mark)
})

test('the mean of the marks given has at most one decimal', () => {
  expect([averageMark([4, 4, 5, 0, undefined]), averageMark([5, 5]), averageMark([undefined])]).toEqual([4.3, 5, 0])
})
