import type { Point } from '~/shared/drawing/vectors/geometry'
import type { Surface } from './ScratchPool'

export type Corner = [x: number, y: number]
type Triangle = [Point, Point, Point]

const distance = ([x, y]: Corner, [otherX, otherY]: Corner) => Math.hypot(otherX - x, otherY - y)

/** How large a layer is before its corners are drawn apart. */
export function warpedLayerSize([a, b, c, d]: Corner[]): { width: number; height: number } {
  if (!a || !b || !c || !d) return { width: 1, height: 1 }
  return {
    width: Math.max(1, Math.round((distance(a, b) + distance(d, c)) / 2)),
    height: Math.max(1, Math.round((distance(a, d) + distance(b, c)) / 2)),
  }
}

/** The same triangle, a little larger on all sides, so that no gaps show between neighbours. */
function widened(triangle: Triangle): Triangle {
  const x = (triangle[0].x + triangle[1].x + triangle[2].x) / 3
  const y = (triangle[0].y + triangle[1].y + triangle[2].y) / 3
  const widen = (point: Point): Point => {
    const length = Math.hypot(point.x - x, point.y - y) || 1
    return { x: point.x + ((point.x - x) / length) * 1.5, y: point.y + ((point.y - y) / length) * 1.5 }
  }
  return [widen(triangle[0]), widen(triangle[1]), widen(triangle[2])]
}

/** The map that takes three points of a picture to three others; nothing where they lie on a line. */
export function triangleMap([s0, s1, s2]: Triangle, [d0, d1, d2]: Triangle): DOMMatrix2DInit | undefined {
  const size = s0.x * (s1.y - s2.y) + s1.x * (s2.y - s0.y) + s2.x * (s0.y - s1.y)
  if (Math.abs(size) < 1e-10) return undefined
  const along = (axis: 'x' | 'y') => {
    const [to0, to1, to2] = [d0[axis], d1[axis], d2[axis]]
    const aside = (to0 * (s1.y - s2.y) + to1 * (s2.y - s0.y) + to2 * (s0.y - s1.y)) / size
    const down = (to0 * (s2.x - s1.x) + to1 * (s0.x - s2.x) + to2 * (s1.x - s0.x)) / size
    return { aside, down, start: to0 - aside * s0.x - down * s0.y }
  }
  const [x, y] = [along('x'), along('y')]
  return { a: x.aside, b: y.aside, c: x.down, d: y.down, e: x.start, f: y.start }
}

function mapImageTriangle(context: CanvasRenderingContext2D, image: HTMLCanvasElement, to: Triangle, from: Triangle) {
  const map = triangleMap(from, to)
  if (!map) return
  const [first, second, third] = widened(to)
  context.save()
  context.beginPath()
  context.moveTo(first.x, first.y)
  context.lineTo(second.x, second.y)
  context.lineTo(third.x, third.y)
  context.clip()
  const { a = 1, b = 0, c = 0, d = 1, e = 0, f = 0 } = map
  context.transform(a, b, c, d, e, f)
  // Where neighbours overlap, the later one takes the place of the other: clear pictures stay evenly clear.
  context.globalCompositeOperation = 'destination-out'
  context.fillRect(0, 0, image.width, image.height)
  context.globalCompositeOperation = 'lighter'
  context.drawImage(image, 0, 0)
  context.restore()
}

/** A place between four corners, by shares of the way across and down; also beyond them. */
export function placeOnQuad(corners: Corner[], u: number, v: number): Point {
  const [a, b, c, d] = corners
  if (!a || !b || !c || !d) return { x: 0, y: 0 }
  const at = (axis: 0 | 1) =>
    (1 - u) * (1 - v) * a[axis] + u * (1 - v) * b[axis] + (1 - u) * v * d[axis] + u * v * c[axis]
  return { x: at(0), y: at(1) }
}

/** Corners between which a picture keeps its proportions, in the middle of those that are there. */
export function fitQuadToAspect(corners: Corner[], width: number, height: number): Corner[] {
  const [a, b, c, d] = corners
  if (!a || !b || !c || !d) return corners
  const [across, down] = [(distance(a, b) + distance(d, c)) / 2, (distance(a, d) + distance(b, c)) / 2]
  if (Math.min(across, down, width, height) < 1) return corners
  const aspect = width / height
  const within = (margin: number) => Math.max(0, Math.min(0.5, margin))
  const isWide = aspect > across / down
  const top = isWide ? within((down - across / aspect) / down / 2) : 0
  const left = isWide ? 0 : within((across - down * aspect) / across / 2)
  const places: [number, number][] = [
    [left, top],
    [1 - left, top],
    [1 - left, 1 - top],
    [left, 1 - top],
  ]
  return places.map(([u, v]) => {
    const { x, y } = placeOnQuad(corners, u, v)
    return [x, y]
  })
}

/** Draws a picture between four corners, from the top left one clockwise, on an empty surface. */
export function drawImageOnQuad({ context }: Surface, image: HTMLCanvasElement, corners: Corner[], cells = 6): void {
  if (corners.length < 4) return
  const place = (u: number, v: number) => placeOnQuad(corners, u, v)
  const within = (u: number, v: number): Point => ({ x: u * image.width, y: v * image.height })
  context.save()
  context.imageSmoothingEnabled = true
  context.imageSmoothingQuality = 'medium'
  context.fillStyle = '#000000'
  for (let row = 0; row < cells; row++)
    for (let column = 0; column < cells; column++) {
      const [left, right, top, bottom] = [column / cells, (column + 1) / cells, row / cells, (row + 1) / cells]
      const halves: [number, number][][] = [
        [
          [left, top],
          [right, top],
          [left, bottom],
        ],
        [
          [right, top],
          [right, bottom],
          [left, bottom],
        ],
      ]
      for (const half of halves) {
        const triangle = (map: (u: number, v: number) => Point) => half.map(([u, v]) => map(u, v)) as Triangle
        mapImageTriangle(context, image, triangle(place), triangle(within))
      }
    }
  context.restore()
}
