import { overlaps } from '~/shared/drawing/vectors/geometry'
import type { Box, Point } from '~/shared/drawing/page/element'
import { roundedRoutePath, straightPath } from './connectorPaths'

export type Side = 'left' | 'right' | 'top' | 'bottom'
/** A point on the outline of a box, and the side on which a line leaves it. */
export type Anchor = Point & { side: Side }

export type RouteRequest = {
  from: Box
  to: Box
  obstacles?: Box[]
  /** The distance that is kept from boxes. */
  padding?: number
  curved?: boolean
  cornerRadius?: number
  fromSide?: Side
  toSide?: Side
}

const usualPadding = 20
/** So close a line may pass by a box where there is no more room. */
const closest = 3
/** Around more boxes than these no line of few turns leads. */
const mostObstacles = 16
const mostWays = 60

const isAcross = (side: Side) => side === 'left' || side === 'right'
const middleOf = ({ x, y, width, height }: Box): Point => ({ x: x + width / 2, y: y + height / 2 })
const outwards: Record<Side, Point> = {
  left: { x: -1, y: 0 },
  right: { x: 1, y: 0 },
  top: { x: 0, y: -1 },
  bottom: { x: 0, y: 1 },
}

/** In the middle of a side. */
export function anchorOn(box: Box, side: Side): Anchor {
  const middle = middleOf(box)
  const { x, y } = outwards[side]
  return { x: middle.x + (x * box.width) / 2, y: middle.y + (y * box.height) / 2, side }
}

/** The side through which one looks from the middle of a box at a point. */
export function sideFacing(box: Box, { x, y }: Point): Side {
  const middle = middleOf(box)
  const [across, down] = [x - middle.x, y - middle.y]
  const isBeside = Math.abs(across) * box.height >= Math.abs(down) * box.width
  if (isBeside) return across < 0 ? 'left' : 'right'
  return down < 0 ? 'top' : 'bottom'
}

/** Without points that say nothing: the same twice, or on the way between two others. */
function simplified(points: Point[]): Point[] {
  const kept: Point[] = []
  for (const point of points) {
    const [before, last] = [kept.at(-2), kept.at(-1)]
    if (last && Math.abs(last.x - point.x) < 0.01 && Math.abs(last.y - point.y) < 0.01) continue
    const isOnWay =
      before &&
      last &&
      ((Math.abs(before.x - last.x) < 0.01 && Math.abs(last.x - point.x) < 0.01) ||
        (Math.abs(before.y - last.y) < 0.01 && Math.abs(last.y - point.y) < 0.01))
    if (isOnWay) kept.pop()
    kept.push(point)
  }
  return kept
}

/** Whether a line of straight legs leads through none of the boxes. */
export function isClear(points: Point[], boxes: Box[], distance = closest): boolean {
  return points.every((end, index) => {
    const start = points[index - 1]
    if (!start) return true
    const [left, right] = [Math.min(start.x, end.x) - distance, Math.max(start.x, end.x) + distance]
    const [top, bottom] = [Math.min(start.y, end.y) - distance, Math.max(start.y, end.y) + distance]
    return !boxes.some(({ x, y, width, height }) => x < right && x + width > left && y < bottom && y + height > top)
  })
}

const lengthOf = (points: Point[]) =>
  points.slice(1).reduce((sum, { x, y }, index) => {
    const before = points[index]
    return sum + Math.abs(x - (before?.x ?? x)) + Math.abs(y - (before?.y ?? y))
  }, 0)

/** How far a line leads straight away from a box before it may turn: halfway to whatever lies there. */
function stubLength({ x, y, side }: Anchor, box: Box, others: Box[], padding: number): number {
  const { x: across, y: down } = outwards[side]
  const [wide, high] = across ? [2 * padding, box.height] : [box.width, 2 * padding]
  const strip = {
    x: across ? Math.min(x, x + across * wide) : box.x,
    y: down ? Math.min(y, y + down * high) : box.y,
    width: wide,
    height: high,
  }
  const distances = others.flatMap((other) => {
    if (!overlaps(other, strip) || overlaps(other, box)) return []
    const edge = across ? other.x + (across < 0 ? other.width : 0) : other.y + (down < 0 ? other.height : 0)
    return Math.abs(edge - (across ? x : y))
  })
  return Math.min(padding, ...distances.map((distance) => distance / 2))
}

/** Ways with one or two turns between two places, over any of these lines. */
function waysOver(start: Point, end: Point, columns: number[], rows: number[]): Point[][] {
  return [
    ...columns.map((x) => [
      { x, y: start.y },
      { x, y: end.y },
    ]),
    ...rows.map((y) => [
      { x: start.x, y },
      { x: end.x, y },
    ]),
  ]
}

/** A line of straight legs from one anchor to another, around whatever lies in its way. */
export function orthogonalRoutePoints(
  startAnchor: Anchor,
  endAnchor: Anchor,
  fromBox: Box,
  toBox: Box,
  obstacles: Box[] = [],
  padding = usualPadding,
): Point[] {
  const stubOf = (anchor: Anchor, box: Box, other: Box): Point => {
    const length = stubLength(anchor, box, [...obstacles, other], padding)
    const { x, y } = outwards[anchor.side]
    return { x: anchor.x + x * length, y: anchor.y + y * length }
  }
  const [start, end] = [stubOf(startAnchor, fromBox, toBox), stubOf(endAnchor, toBox, fromBox)]
  const [middle, centre] = [(start.x + end.x) / 2, (start.y + end.y) / 2]
  const isStartAcross = isAcross(startAnchor.side)
  const whole = (bends: Point[]) => simplified([startAnchor, start, ...bends, end, endAnchor])

  // The ends themselves are left and met at their sides only.
  const boxes = [...obstacles, fromBox, toBox]
  const bent = isStartAcross ? [{ x: end.x, y: start.y }] : [{ x: start.x, y: end.y }]
  const through = isStartAcross
    ? [
        { x: middle, y: start.y },
        { x: middle, y: end.y },
      ]
    : [
        { x: start.x, y: centre },
        { x: end.x, y: centre },
      ]
  const isFree = (bends: Point[]) => isClear([start, ...bends, end], boxes)
  // Where both ends look along one line, the turns lie in the middle between them.
  const isFacing = isStartAcross === isAcross(endAnchor.side)
  for (const bends of isFacing ? [through, bent] : [bent, through]) if (isFree(bends)) return whole(bends)

  // Under another note no way begins.
  if (!isClear([start, start], boxes) || !isClear([end, end], boxes)) return whole(through)
  // Only what is in the way, and the ends themselves, say where else a line could lead.
  const inWay = boxes.filter(
    (box) => !isClear([start, ...through, end], [box]) || !isClear([start, ...bent, end], [box]),
  )
  const marks = [...new Set([fromBox, toBox, ...inWay.slice(0, mostObstacles)])]
  const edges = (place: 'x' | 'y', size: 'width' | 'height') =>
    marks.flatMap((box) =>
      [padding, padding / 2].flatMap((distance) => [box[place] - distance, box[place] + box[size] + distance]),
    )
  const ways = waysOver(start, end, [middle, ...edges('x', 'width')], [centre, ...edges('y', 'height')])
    .map((bends) => ({ bends, length: lengthOf([start, ...bends, end]) }))
    .toSorted((first, second) => first.length - second.length)
    .slice(0, mostWays)
  const found = ways.find(({ bends }) => isFree(bends))
  if (found) return whole(found.bends)
  return whole(through)
}

/** The way of a connector between two boxes. */
export function routeConnector(request: RouteRequest) {
  const { from, to, obstacles, padding, curved = true, cornerRadius = 8 } = request
  const fromAnchor = anchorOn(from, request.fromSide ?? sideFacing(from, middleOf(to)))
  const toAnchor = anchorOn(to, request.toSide ?? sideFacing(to, middleOf(from)))
  const points = orthogonalRoutePoints(fromAnchor, toAnchor, from, to, obstacles, padding)
  const plain = points.map(({ x, y }) => ({ x, y }))
  return {
    points: plain,
    fromAnchor,
    toAnchor,
    svgPath: curved ? roundedRoutePath(plain, cornerRadius) : straightPath(plain),
  }
}
