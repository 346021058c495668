import { type Corner, perspectiveOf } from '~/modules/photos/compositor/perspective'
import { type BoxTurn, type FaceName, faceNames, type FittedLook, type Quad } from '~/modules/photos/model/fitted'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { isConvex, quadFrame, type QuadFrame } from './quads'

/** Rows of points from the top, between which the parts of a picture lie. */
export type Mesh = Point[][]

export type TubeSettings = {
  /** How much of the way around is seen, in degrees. */
  arc: number
  /** How near it is to the viewer, in percent. */
  depth: number
}

const meshOf = (rows: number, columns: number, place: (across: number, down: number) => Point): Mesh =>
  Array.from({ length: rows + 1 }, (_, row) =>
    Array.from({ length: columns + 1 }, (__, column) => place(column / columns, row / rows)),
  )

/** Where a share of the way across and down lies between the corners, as a camera sees it. */
function placeIn(quad: Quad) {
  return perspectiveOf(quad.map(({ x, y }): Corner => [x, y])).place
}

/** One piece, unless its corners cross: nothing flat lies between those. */
const flatMesh = (quad: Quad): Mesh =>
  isConvex(quad)
    ? [
        [quad[0], quad[1]],
        [quad[3], quad[2]],
      ]
    : meshOf(8, 8, placeIn(quad))

/** A patch whose upper and lower edges bend the same way, and whose sides bend outwards. */
export function curvedQuadMesh(quad: Quad, bulge: number, n = 8): Mesh {
  const [a, b, c, d] = quad
  const { cx, cy } = quadFrame(quad)
  /** From an edge away from the middle. */
  const offset = (from: Point, to: Point): Point => {
    const [dx, dy] = [to.x - from.x, to.y - from.y]
    const side = dy * ((from.x + to.x) / 2 - cx) - dx * ((from.y + to.y) / 2 - cy)
    const by = (Math.sign(side) * bulge * 0.35) / 100
    return { x: dy * by, y: -dx * by }
  }
  const bowed = (from: Point, to: Point, { x, y }: Point, sign = 1) => {
    return (at: number): Point => {
      const bend = 2 * at * (1 - at) * sign
      return { x: from.x + (to.x - from.x) * at + x * bend, y: from.y + (to.y - from.y) * at + y * bend }
    }
  }
  const [top, bottom] = [bowed(a, b, offset(a, b)), bowed(d, c, offset(c, d), -1)]
  const [left, right] = [bowed(a, d, offset(d, a)), bowed(b, c, offset(b, c))]
  return meshOf(n, n, (u, v) => {
    const edges = [top(u), bottom(u), left(v), right(v)] as const
    const mix = (axis: 'x' | 'y') =>
      (1 - v) * edges[0][axis] +
      v * edges[1][axis] +
      (1 - u) * edges[2][axis] +
      u * edges[3][axis] -
      ((1 - u) * (1 - v) * a[axis] + u * (1 - v) * b[axis] + u * v * c[axis] + (1 - u) * v * d[axis])
    return { x: mix('x'), y: mix('y') }
  })
}

/** Where the columns of a picture lie on a tube, from its middle, and how much higher they are than at its sides. */
export function tubeColumnProfile({ w }: QuadFrame, { arc, depth }: TubeSettings, n: number) {
  const half = (arc / 2) * (Math.PI / 180)
  const radius = w / 2 / Math.sin(Math.min(half, Math.PI / 2))
  const columns = Array.from({ length: n + 1 }, (_, at) => {
    const angle = -half + (2 * half * at) / n
    const near = (Math.cos(angle) - Math.cos(half)) / Math.max(1e-6, 1 - Math.cos(half))
    return {
      x: Math.sin(angle) * radius * (1 + near * (0.25 + (0.95 * depth) / 100)),
      yScale: 1 + near * (0.12 + (0.38 * depth) / 100),
    }
  })
  const scale = w / 2 / Math.max(1, ...columns.map(({ x }) => Math.abs(x)))
  return columns.map(({ x, yScale }) => ({ x: x * scale, yScale }))
}

const tube: TubeSettings = { arc: 150, depth: 0 }

/** Around a tube whose upper and lower edges bend downwards by `bulge`, as those of a cup seen from above. */
function tubeMesh(quad: Quad, bulge: number, columns: number, rows: number): Mesh {
  const frame = quadFrame(quad)
  const place = placeIn(quad)
  const profile = tubeColumnProfile(frame, tube, columns)
  const highest = Math.max(...profile.map(({ yScale }) => yScale))
  const bend = (frame.w * bulge * 0.35) / 100
  return Array.from({ length: rows + 1 }, (_, row) =>
    profile.map(({ x, yScale }) => {
      const at = place(0.5 + x / (frame.w || 1), 0.5 + ((row / rows - 0.5) * yScale) / highest)
      const near = (yScale - 1) / (highest - 1)
      return { x: at.x + frame.hd.x * bend * near, y: at.y + frame.hd.y * bend * near }
    }),
  )
}

/** On a ball that fills the quad. The less of it is seen, the flatter it is. */
function sphereMesh(quad: Quad, bulge: number, n: number): Mesh {
  const place = placeIn(quad)
  const reach = (Math.min(88, Math.max(2, bulge * 0.88)) * Math.PI) / 180
  const widest = Math.sin(reach)
  return meshOf(n, n, (u, v) => {
    const [across, down] = [(2 * u - 1) * reach, (2 * v - 1) * reach]
    const [x, y] = [(Math.sin(across) * Math.cos(down)) / widest, Math.sin(down) / widest]
    return place((1 + x) / 2, (1 + y) / 2)
  })
}

export type CubeFace = { name: FaceName; corners: Quad; visible: boolean; /** Towards the viewer. */ depth: number }

/** Each corner as the signs of its place: to the right, down, towards the viewer. */
const corners: Record<FaceName, string[]> = {
  front: ['--+', '+-+', '+++', '-++'],
  right: ['+-+', '+--', '++-', '+++'],
  top: ['---', '+--', '+-+', '--+'],
  left: ['---', '--+', '-++', '-+-'],
  bottom: ['-++', '+++', '++-', '-+-'],
  back: ['+--', '---', '-+-', '++-'],
}

/** The faces of a box that fills the quad, however it is turned. */
export function cubeFaces(quad: Quad, { turn, tilt, depth }: BoxTurn): CubeFace[] {
  const { w, h } = quadFrame(quad)
  const place = placeIn(quad)
  const [aside, towards] = [(turn * Math.PI) / 180, (tilt * Math.PI) / 180]
  const [cosine, sine, below, above] = [Math.cos(aside), Math.sin(aside), Math.cos(towards), Math.sin(towards)]
  const long = depth / 100
  const width = w / (Math.abs(cosine) + long * Math.abs(sine))
  const reach = width * (Math.abs(sine) + long * Math.abs(cosine))
  const height = Math.max(h / 10, h - reach * Math.abs(above)) / Math.max(0.1, Math.abs(below))
  const size = [width / 2, height / 2, (width * long) / 2] as const
  const turned = (x: number, y: number, z: number) => {
    const [nextX, nextZ] = [x * cosine - z * sine, x * sine + z * cosine]
    return { x: nextX, y: y * below + nextZ * above, z: nextZ * below - y * above }
  }
  return faceNames.map((name) => {
    const at = corners[name].map((signs) => {
      const [x = 0, y = 0, z = 0] = size.map((half, axis) => (signs[axis] === '+' ? half : -half))
      return turned(x, y, z)
    })
    const [a, b, c, d] = at.map(({ x, y }) => place(0.5 + x / (w || 1), 0.5 + y / (h || 1)))
    const flat = at.reduce((sum, one, index) => {
      const next = at[(index + 1) % 4] ?? one
      return sum + one.x * next.y - next.x * one.y
    }, 0)
    const none = { x: 0, y: 0 }
    return {
      name,
      corners: [a ?? none, b ?? none, c ?? none, d ?? none],
      visible: flat > (w * h) / 1000,
      depth: at.reduce((sum, { z }) => sum + z, 0) / 4,
    }
  })
}

/** What a fitted design is drawn on, the farthest first. Only boxes have several faces. */
export function surfacesOf(quad: Quad, { projection, bulge, box }: FittedLook): { face?: FaceName; mesh: Mesh }[] {
  if (projection === 'tube') return [{ mesh: tubeMesh(quad, bulge, 52, 14) }]
  if (projection === 'sphere') return [{ mesh: sphereMesh(quad, bulge, 28) }]
  if (projection === 'cube')
    return cubeFaces(quad, box)
      .filter(({ visible }) => visible)
      .toSorted((one, other) => one.depth - other.depth)
      .map(({ name, corners: own }) => ({ face: name, mesh: flatMesh(own) }))
  return [{ mesh: bulge === 0 ? flatMesh(quad) : curvedQuadMesh(quad, bulge, 10) }]
}
