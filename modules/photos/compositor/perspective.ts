import type { Box, Point } from '~/shared/drawing/vectors/geometry'

export type Corner = [x: number, y: number]

/** How a flat picture lies between four corners. Its places are shares of the way across and down, also beyond the corners. */
export type Perspective = {
  place: (across: number, down: number) => Point
  /** How far away a place is, beside the first corner. What lies behind the viewer has 0 or less, and no place. */
  depth: (across: number, down: number) => number
  find: (point: Point) => Point
}

/** Closer than this share of the farthest corner no picture is seen any more. */
const nearest = 0.02

/** Corners between which nothing flat can lie: places are spread evenly, and straight lines bend. */
function spread([a, b, c, d]: [Corner, Corner, Corner, Corner]): Perspective {
  const at = (axis: 0 | 1, u: number, v: number) =>
    (1 - u) * (1 - v) * a[axis] + u * (1 - v) * b[axis] + (1 - u) * v * d[axis] + u * v * c[axis]
  const place = (u: number, v: number) => ({ x: at(0, u, v), y: at(1, u, v) })
  return {
    place,
    depth: () => 1,
    // There is no straight way back: a few steps towards the point find it.
    find: (point) => {
      const found = { x: 0.5, y: 0.5 }
      const little = 0.001
      for (let step = 0; step < 12; step++) {
        const from = place(found.x, found.y)
        const across = place(found.x + little, found.y)
        const down = place(found.x, found.y + little)
        const [ax, ay] = [(across.x - from.x) / little, (across.y - from.y) / little]
        const [bx, by] = [(down.x - from.x) / little, (down.y - from.y) / little]
        const size = ax * by - ay * bx
        if (Math.abs(size) < 1e-9) break
        const [dx, dy] = [point.x - from.x, point.y - from.y]
        found.x += (dx * by - dy * bx) / size
        found.y += (ax * dy - ay * dx) / size
      }
      return found
    },
  }
}

/** The picture as a camera sees it: what is straight stays straight. The corners start at the top left one, clockwise. */
export function perspectiveOf(corners: Corner[]): Perspective {
  const [a = [0, 0], b = a, c = a, d = a] = corners
  const [besideX, besideY] = [b[0] - c[0], b[1] - c[1]]
  const [belowX, belowY] = [d[0] - c[0], d[1] - c[1]]
  const [sumX, sumY] = [a[0] - b[0] + c[0] - d[0], a[1] - b[1] + c[1] - d[1]]
  const size = besideX * belowY - belowX * besideY
  const across = (sumX * belowY - belowX * sumY) / size
  const down = (besideX * sumY - sumX * besideY) / size
  const depths = [1, 1 + across, 1 + down, 1 + across + down]
  // Also where three corners lie on a line, and the depths are no numbers.
  if (!(Math.min(...depths) > nearest * Math.max(...depths))) return spread([a, b, c, d])
  const depth = (u: number, v: number) => across * u + down * v + 1
  const [ux, uy] = [b[0] - a[0] + across * b[0], b[1] - a[1] + across * b[1]]
  const [vx, vy] = [d[0] - a[0] + down * d[0], d[1] - a[1] + down * d[1]]
  return {
    depth,
    place: (u, v) => ({ x: (ux * u + vx * v + a[0]) / depth(u, v), y: (uy * u + vy * v + a[1]) / depth(u, v) }),
    find: ({ x, y }) => {
      const [ax, ay, bx, by] = [ux - across * x, uy - across * y, vx - down * x, vy - down * y]
      const [dx, dy] = [x - a[0], y - a[1]]
      const area = ax * by - ay * bx
      return { x: (dx * by - dy * bx) / area, y: (ax * dy - ay * dx) / area }
    },
  }
}

/** The corners of another box that lies flat beside the one whose corners were drawn apart. */
export function cornersBeside(corners: Corner[], from: Box, to: Box): Corner[] {
  const { place, depth } = perspectiveOf(corners)
  const [left, top] = [(to.x - from.x) / from.width, (to.y - from.y) / from.height]
  const [right, bottom] = [left + to.width / from.width, top + to.height / from.height]
  const places: [number, number][] = [
    [left, top],
    [right, top],
    [right, bottom],
    [left, bottom],
  ]
  const depths = places.map(([across, down]) => depth(across, down))
  // Too near to the viewer it would soon fill all of the photo: what it shows moves together instead.
  if (Math.min(...depths) < 0.25 * Math.max(...depths)) return corners
  return places.map(([across, down]) => {
    const { x, y } = place(across, down)
    return [x, y]
  })
}
