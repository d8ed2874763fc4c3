import type { PointGroup } from 'signature_pad'
import { expect, test } from 'vitest'
import { fitInto, growWithPicture } from './strokes'

const stroke = (...points: [number, number][]) =>
  ({ minWidth: 2, maxWidth: 2, points: points.map(([x, y]) => ({ x, y })) }) as PointGroup
const places = ([signature]: PointGroup[]) => signature!.points.map(({ x, y }) => [x, y])

test('a signature stays whole when the phone is turned', () => {
  const signature = [stroke([20, 300], [340, 400])]
  const turned = fitInto(signature, { width: 800, height: 200 })
  expect(places(turned)).toEqual([
    [20, 98],
    [340, 198],
  ])
  expect(places(fitInto(turned, { width: 360, height: 600 }))).toEqual(places(turned))
  // With half a line's width on either side it fills the narrow surface.
  const [narrow] = fitInto(signature, { width: 162, height: 600 })
  expect(narrow).toMatchObject({
    maxWidth: 1,
    points: [
      { x: 1, y: 150 },
      { x: 161, y: 200 },
    ],
  })
})

test('marks on a vehicle keep their place on its picture', () => {
  const [mark] = growWithPicture([stroke([30, 10])], { width: 300, height: 100 }, { width: 750, height: 250 })
  expect(mark).toMatchObject({ maxWidth: 5, points: [{ x: 75, y: 25 }] })
})
