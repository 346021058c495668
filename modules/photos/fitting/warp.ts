import { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import type { Quad } from '~/modules/photos/model/fitted'
import type { Box } from '~/shared/drawing/vectors/geometry'
import type { Mesh } from './meshes'
import { quadArea } from './quads'

/** Which sides of a piece are sides of the whole: top, right, bottom, left. Only those are soft. */
type Outer = readonly [boolean, boolean, boolean, boolean]

const around: Outer = [true, true, true, true]

/** For a point its place in the quad, in shares, as three sums of which the last divides the others. */
function placesIn([a, b, c, d]: Quad): number[] | undefined {
  const [dx1, dx2, sx] = [b.x - c.x, d.x - c.x, a.x - b.x + c.x - d.x]
  const [dy1, dy2, sy] = [b.y - c.y, d.y - c.y, a.y - b.y + c.y - d.y]
  const size = dx1 * dy2 - dx2 * dy1
  if (Math.abs(size) < 1e-9) return undefined
  const [g, h] = [(sx * dy2 - dx2 * sy) / size, (dx1 * sy - sx * dy1) / size]
  const [ux, vx, uy, vy] = [b.x - a.x + g * b.x, d.x - a.x + h * d.x, b.y - a.y + g * b.y, d.y - a.y + h * d.y]
  return [
    vy - a.y * h,
    a.x * h - vx,
    vx * a.y - a.x * vy,
    a.y * g - uy,
    ux - a.x * g,
    a.x * uy - ux * a.y,
    uy * h - vy * g,
    vx * g - ux * h,
    ux * vy - vx * uy,
  ]
}

type Side = { x: number; y: number; from: number; isOuter: boolean }

/** Lines that say how far inside of the quad a point lies. */
function sidesOf(quad: Quad, outer: Outer): Side[] {
  const turn = Math.sign(quadArea(quad))
  return quad.flatMap((from, at) => {
    const to = quad[(at + 1) % 4] ?? from
    const length = Math.hypot(to.x - from.x, to.y - from.y)
    if (length < 1e-6) return []
    const [x, y] = [(-turn * (to.y - from.y)) / length, (turn * (to.x - from.x)) / length]
    return [{ x, y, from: x * from.x + y * from.y, isOuter: outer[at] ?? false }]
  })
}

/** Which pixels of a row may show something of the piece. */
function spanOf(sides: Side[], y: number, width: number): [number, number] {
  let [left, right] = [0, width - 1]
  for (const side of sides) {
    const rest = side.from - side.y * y - (side.isOuter ? 0.5 : 0.02)
    if (side.x > 1e-9) left = Math.max(left, Math.ceil(rest / side.x - 0.5))
    else if (side.x < -1e-9) right = Math.min(right, Math.floor(rest / side.x - 0.5))
    else if (rest > 0) return [0, -1]
  }
  return [left, right]
}

/** Draws a part of a picture between four corners, as a camera would see it. What lies there stays below it, unless `isNew`. */
export function perspectiveWarp(
  image: PixelBuffer,
  quad: Quad,
  target: PixelBuffer,
  part: Box = { x: 0, y: 0, width: image.width, height: image.height },
  outer = around,
  isNew = false,
): void {
  const places = placesIn(quad)
  if (!places || part.width < 1 || part.height < 1 || quadArea(quad) === 0) return
  const [a = 0, b = 0, c = 0, d = 0, e = 0, f = 0, g = 0, h = 0, i = 0] = places
  const sides = sidesOf(quad, outer)
  const soft = sides.filter(({ isOuter }) => isOuter)
  const { data: from, width: wide, height: high } = image
  const { data: to, width, height } = target
  const ys = quad.map(({ y }) => y)
  const last = Math.min(height - 1, Math.ceil(Math.max(...ys)))
  for (let row = Math.max(0, Math.floor(Math.min(...ys)) - 1); row <= last; row++) {
    const y = row + 0.5
    const [left, right] = spanOf(sides, y, width)
    for (let column = left; column <= right; column++) {
      const x = column + 0.5
      const deep = g * x + h * y + i
      const u = Math.min(1, Math.max(0, (a * x + b * y + c) / deep))
      const v = Math.min(1, Math.max(0, (d * x + e * y + f) / deep))
      const sourceX = Math.min(wide - 1, Math.max(0, part.x + u * part.width - 0.5))
      const sourceY = Math.min(high - 1, Math.max(0, part.y + v * part.height - 0.5))
      const [firstX, firstY] = [Math.floor(sourceX), Math.floor(sourceY)]
      const [shareX, shareY] = [sourceX - firstX, sourceY - firstY]
      const one = (firstY * wide + firstX) * 4
      const two = firstX + 1 < wide ? one + 4 : one
      const below = firstY + 1 < high ? wide * 4 : 0
      // Clear pixels have no colour of their own.
      const w1 = (1 - shareX) * (1 - shareY) * (from[one + 3] ?? 0)
      const w2 = shareX * (1 - shareY) * (from[two + 3] ?? 0)
      const w3 = (1 - shareX) * shareY * (from[one + below + 3] ?? 0)
      const w4 = shareX * shareY * (from[two + below + 3] ?? 0)
      const sum = w1 + w2 + w3 + w4
      let opacity = sum
      for (const side of soft) {
        const inside = side.x * x + side.y * y - side.from + 0.5
        if (inside < 1) opacity *= Math.max(0, inside)
      }
      const at = (row * width + column) * 4
      const under = isNew ? 0 : (to[at + 3] ?? 0) * (1 - opacity / 255)
      const both = opacity + under
      if (both <= 0) continue
      const [own, other] = [opacity / both / (sum || 1), under / both]
      for (let channel = 0; channel < 3; channel++)
        to[at + channel] =
          ((from[one + channel] ?? 0) * w1 +
            (from[two + channel] ?? 0) * w2 +
            (from[one + below + channel] ?? 0) * w3 +
            (from[two + below + channel] ?? 0) * w4) *
            own +
          (to[at + channel] ?? 0) * other
      to[at + 3] = both
    }
  }
}

/** Lays the parts of a picture between the points of a mesh. */
export function meshWarp(image: PixelBuffer, mesh: Mesh, target: PixelBuffer): void {
  const [rows, columns] = [mesh.length - 1, (mesh[0]?.length ?? 1) - 1]
  const isWhole = rows === 1 && columns === 1
  const edge = (at: number, count: number, size: number) => Math.round((at * size) / count)
  for (let row = 0; row < rows; row++)
    for (let column = 0; column < columns; column++) {
      const [a, b] = [mesh[row]?.[column], mesh[row]?.[column + 1]]
      const [d, c] = [mesh[row + 1]?.[column], mesh[row + 1]?.[column + 1]]
      if (!a || !b || !c || !d) continue
      const [x, y] = [edge(column, columns, image.width), edge(row, rows, image.height)]
      const part = {
        x,
        y,
        width: edge(column + 1, columns, image.width) - x,
        height: edge(row + 1, rows, image.height) - y,
      }
      const outer = [row === 0, column === columns - 1, row === rows - 1, column === 0] as const
      perspectiveWarp(image, [a, b, c, d], target, part, outer, !isWhole)
    }
}

/** The same picture with rounded corners, by a share of its shorter side in percent. */
export function roundCanvasCorners(image: PixelBuffer, radiusPercent: number): PixelBuffer {
  const { width, height, data } = image
  const radius = Math.min(width, height) * Math.min(radiusPercent / 100, 0.499)
  if (radius < 0.5) return image
  const rounded = new PixelBuffer(width, height, data.slice())
  const reach = Math.ceil(radius)
  for (let y = 0; y < reach; y++)
    for (let x = 0; x < reach; x++) {
      const inside = radius - Math.hypot(radius - x - 0.5, radius - y - 0.5) + 0.5
      if (inside >= 1) continue
      for (const [column, row] of [
        [x, y],
        [width - 1 - x, y],
        [width - 1 - x, height - 1 - y],
        [x, height - 1 - y],
      ] as const) {
        const at = (row * width + column) * 4 + 3
        rounded.data[at] = (data[at] ?? 0) * Math.max(0, inside)
      }
    }
  return rounded
}
