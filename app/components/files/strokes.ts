import type { PointGroup } from 'signature_pad'

interface Size {
  width: number
  height: number
}

function move(strokes: PointGroup[], scale: number, x = 0, y = 0): PointGroup[] {
  return strokes.map((stroke) => ({
    ...stroke,
    minWidth: stroke.minWidth * scale,
    maxWidth: stroke.maxWidth * scale,
    points: stroke.points.map((point) => ({ ...point, x: point.x * scale + x, y: point.y * scale + y })),
  }))
}

/** Strokes over a picture keep their place on it. */
export const growWithPicture = (strokes: PointGroup[], before: Size, now: Size) =>
  move(strokes, now.width / before.width)

const edges = (places: number[]) => [Math.min(...places), Math.max(...places)] as const

/** The way from where a span lies into a room of this length: none if it lies inside already. */
const inside = (from: number, to: number, room: number) => Math.max(-from, Math.min(0, room - to))

/** Strokes on empty ground stay as they are, unless the ground got too small for them: a phone was turned. */
export function fitInto(strokes: PointGroup[], { width, height }: Size): PointGroup[] {
  // A line reaches half its width beyond its points.
  const places = (axis: 'x' | 'y') =>
    edges(
      strokes.flatMap(({ points, maxWidth }) =>
        points.flatMap((point) => [point[axis] - maxWidth, point[axis] + maxWidth]),
      ),
    )
  const [left, right] = places('x')
  const [top, bottom] = places('y')
  const scale = Math.min(1, width / (right - left), height / (bottom - top))
  return move(strokes, scale, inside(left * scale, right * scale, width), inside(top * scale, bottom * scale, height))
}
