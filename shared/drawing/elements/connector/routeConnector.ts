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
/** More boxes in the way than these are not looked at one by one: the line takes the middle. */
const mostObstacles = 24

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
  return points.slice(1).every((end, index) => {
    const start = points[index] ?? end
    const leg = {
      x: Math.min(start.x, end.x) - distance,
      y: Math.min(start.y, end.y) - distance,
      width: Math.abs(end.x - start.x) + 2 * distance,
      height: Math.abs(end.y - start.y) + 2 * distance,
    }
    return !boxes.some((box) => overlaps(box, leg))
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

/** A line that turns is worth as much as this longer way without the turn. */
const turnCost = 40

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

  if (boxes.length <= mostObstacles) {
    const edges = (place: 'x' | 'y', size: 'width' | 'height') =>
      boxes.flatMap((box) =>
        [padding, padding / 2].flatMap((distance) => [box[place] - distance, box[place] + box[size] + distance]),
      )
    const ways = waysOver(start, end, [middle, ...edges('x', 'width')], [centre, ...edges('y', 'height')])
      .filter(isFree)
      .map((bends) => ({ bends, cost: lengthOf([start, ...bends, end]) + turnCost * whole(bends).length }))
    const best = ways.reduce((least, way) => (way.cost < least.cost ? way : least), ways[0] ?? { bends: [], cost: 0 })
    if (ways.length) return whole(best.bends)
  }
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
