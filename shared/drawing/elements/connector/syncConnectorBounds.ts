import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { Box, CanvasElement, ElementPatch, Point } from '~/shared/drawing/page/element'
import { containerMatrix, elementMatrix, pageBox } from '~/shared/drawing/page/elementGeometry'
import { multiply, unionOf } from '~/shared/drawing/vectors/geometry'
import { anchorOn, isClear, routeConnector, sideFacing } from './routeConnector'

/** Around the middles of both ends. */
const margin = 10
/** Smaller differences come from rounding. */
const tolerance = 1
/** A way leads no further around the ends than this, so nothing beyond can be in its way. */
const surroundings = 160

/** Lines lead over these, or belong to them. */
const passable = new Set(['connector', 'section', 'frame', 'stamp', 'group', 'diagram'])

/** Whether a line can lead to it. */
export const isJoinable = ({ type, visible }: CanvasElement): boolean =>
  visible !== false && (type === 'section' || type === 'frame' || type === 'group' || !passable.has(type))

const placing = [
  'x',
  'y',
  'width',
  'height',
  'rotation',
  'scaleX',
  'scaleY',
  'skewX',
  'skewY',
  'parentId',
  'visible',
] as const
const joining = ['connectorFromId', 'connectorToId', 'connectorShape', 'connectorPoints'] as const

const known = new WeakMap<CanvasElement[], CanvasElement[]>()

/** The connectors among elements; asked again and again while something is dragged. */
export function connectorsOf(elements: CanvasElement[]): CanvasElement[] {
  const found = known.get(elements) ?? elements.filter(({ type }) => type === 'connector')
  known.set(elements, found)
  return found
}

type Find = (id: string) => CanvasElement | undefined

/**
 * What a line meets of an element: its box, and of a turned one a box whose middles of sides lie on its outline.
 */
function endBox(element: CanvasElement, find: Find): Box {
  const { width = 0, height = 0 } = element
  const { a, b, c, d, e, f } = multiply(containerMatrix(element, find), elementMatrix(element))
  const middle = { x: (a * width + c * height) / 2 + e, y: (b * width + d * height) / 2 + f }
  const area = Math.abs(a * d - b * c) || 1e-9
  const reach = (across: number, down: number) =>
    area /
    Math.max(
      (2 * Math.abs(d * across - c * down)) / (width || 1),
      (2 * Math.abs(a * down - b * across)) / (height || 1),
      1e-9,
    )
  const [wide, high] = [reach(1, 0), reach(0, 1)]
  return { x: middle.x - wide, y: middle.y - high, width: 2 * wide, height: 2 * high }
}

const middleOf = ({ x, y, width, height }: Box): Point => ({ x: x + width / 2, y: y + height / 2 })
const rounded = (value: number) => Math.round(value * 100) / 100

function boundsBetween(from: Point, to: Point): Required<Pick<ElementPatch, 'x' | 'y' | 'width' | 'height'>> {
  return {
    x: rounded(Math.min(from.x, to.x) - margin),
    y: rounded(Math.min(from.y, to.y) - margin),
    width: rounded(Math.abs(to.x - from.x) + 2 * margin),
    height: rounded(Math.abs(to.y - from.y) + 2 * margin),
  }
}

type Obstacle = Box & { id: string; parentId?: string }

const isUpright = ({ rotation, skewX, skewY, scaleX = 1, scaleY = 1 }: CanvasElement) =>
  !rotation && !skewX && !skewY && scaleX === 1 && scaleY === 1

/** Most elements are the same from frame to frame while something is dragged. */
const knownObstacles = new WeakMap<CanvasElement, { corner: Point; obstacle: Obstacle }>()
const pageCorner: Point = { x: 0, y: 0 }

/** The boxes around which lines lead, on the page. */
function obstaclesOn(elements: CanvasElement[], find: Find): Obstacle[] {
  const corners = new Map<string, Point | undefined>()
  const cornerOf = (id: string): Point | undefined => {
    if (corners.has(id)) return corners.get(id)
    const container = find(id)
    const outer = container?.parentId ? cornerOf(container.parentId) : pageCorner
    const corner =
      container && outer && isUpright(container)
        ? { x: outer.x + (container.x ?? 0), y: outer.y + (container.y ?? 0) }
        : undefined
    corners.set(id, corner)
    return corner
  }
  function obstacleOf(element: CanvasElement): Obstacle {
    const { id, parentId, x = 0, y = 0, width = 0, height = 0 } = element
    const corner = parentId ? cornerOf(parentId) : pageCorner
    if (!corner || !isUpright(element)) return { ...pageBox(element, find), id, parentId }
    const kept = knownObstacles.get(element)
    if (kept?.corner.x === corner.x && kept.corner.y === corner.y) return kept.obstacle
    const obstacle = { x: corner.x + x, y: corner.y + y, width, height, id, parentId }
    knownObstacles.set(element, { corner, obstacle })
    return obstacle
  }
  const obstacles: Obstacle[] = []
  for (const element of elements)
    if (!passable.has(element.type) && element.visible !== false) obstacles.push(obstacleOf(element))
  return obstacles
}

const formerObstacles = new WeakMap<CanvasElement[], Obstacle[]>()

/** While something is dragged, what was there before is asked for in every frame. */
function obstaclesBefore(elements: CanvasElement[]): Obstacle[] {
  const byId = new Map(formerObstacles.has(elements) ? [] : elements.map((element) => [element.id, element]))
  const found = formerObstacles.get(elements) ?? obstaclesOn(elements, (id) => byId.get(id))
  formerObstacles.set(elements, found)
  return found
}

/** Those that may be in the way of a line between two boxes, without what it joins and what lies in that. */
function between(obstacles: Obstacle[], from: Box, to: Box, joined: (string | undefined)[], find: Find): Box[] {
  const { x: left, y: top, width, height } = grown(unionOf([from, to]) ?? from, surroundings)
  const [right, bottom] = [left + width, top + height]
  const own = new Set(joined.flatMap((id) => Array.from(around(id, find), (element) => element.id)))
  const near: Obstacle[] = []
  for (const box of obstacles) {
    if (box.x >= right || box.x + box.width <= left || box.y >= bottom || box.y + box.height <= top) continue
    if (!own.has(box.id) && !(box.parentId && joined.includes(box.parentId))) near.push(box)
  }
  return near
}

/** Boxes of the page that a new line between two others goes around. */
export function boxesInWay(elements: CanvasElement[], from: Box, to: Box, joined: (string | undefined)[]): Box[] {
  const byId = new Map(elements.map((element) => [element.id, element]))
  const find = (id: string) => byId.get(id)
  return between(obstaclesOn(elements, find), from, to, joined, find)
}

/** The box and the way of a line between two boxes of the page. */
export function connectorFields(from: Box, to: Box, obstacles: Box[] = [], isStraight = false) {
  const route = routeConnector({ from, to, obstacles })
  const points: Point[] = isStraight ? [route.fromAnchor, route.toAnchor] : route.points
  const bounds = boundsBetween(middleOf(from), middleOf(to))
  const connectorPoints = points.map(({ x, y }) => ({ x: rounded(x - bounds.x), y: rounded(y - bounds.y) }))
  return { ...bounds, connectorPoints }
}

/** The element and all that it lies in. */
function* around(id: string | undefined, find: Find): Generator<CanvasElement> {
  for (let element = find(id ?? ''); element; element = find(element.parentId ?? '')) yield element
}

const grown = ({ x, y, width, height }: Box, by: number): Box => ({
  x: x - by,
  y: y - by,
  width: width + 2 * by,
  height: height + 2 * by,
})

/** The same points on the page. */
const onPage = ({ connectorPoints = [], x = 0, y = 0 }: CanvasElement): Point[] =>
  connectorPoints.map((point) => ({ x: point.x + x, y: point.y + y }))

const isNear = (first: number, second = 0) => Math.abs(first - second) <= tolerance
const isSamePlace = (first: Point[], second: Point[]) =>
  first.length === second.length && first.every(({ x, y }, at) => isNear(x, second[at]?.x) && isNear(y, second[at]?.y))

/** Elements that have another place, size or container than before, and connectors that join something else. */
function movedBetween(before: CanvasElement[], after: CanvasElement[]): Set<string> {
  const moved = new Set<string>()
  let old: Map<string, CanvasElement> | undefined
  for (const [place, element] of after.entries()) {
    let former = before[place]
    if (former === element) continue
    if (former?.id !== element.id) {
      old ??= new Map(before.map((one) => [one.id, one]))
      former = old.get(element.id)
      if (former === element) continue
    }
    const fields: readonly (keyof CanvasElement)[] = element.type === 'connector' ? [...placing, ...joining] : placing
    if (!former || fields.some((field) => former[field] !== element[field])) moved.add(element.id)
  }
  return moved
}

/**
 * Lets connectors follow what they join, in the coordinates of the page whatever the ends lie in. Only those whose ends have
 * moved, whose way has been blocked, or who went around what is no longer there find a new one; the very same elements where
 * there is none.
 */
export function syncConnectorBounds(before: CanvasElement[], after: CanvasElement[]): CanvasElement[] {
  const connectors = connectorsOf(after).filter(
    ({ connectorFromId, connectorToId }) => connectorFromId && connectorToId,
  )
  if (!connectors.length || before === after) return after
  const byId = new Map(after.map((element) => [element.id, element]))
  const find: Find = (id) => byId.get(id)
  const moved = movedBetween(before, after)
  if (!moved.size && after.length >= before.length) return after
  const isMoved = (id: string | undefined) => {
    for (const element of around(id, find)) if (moved.has(element.id)) return true
    return false
  }
  const obstacles = obstaclesOn(after, find)
  const hasMoved = ({ id, parentId }: Obstacle) => moved.has(id) || (!!parentId && isMoved(parentId))
  const blocking = obstacles.filter(hasMoved)
  const left = obstaclesBefore(before).filter((box) => !byId.has(box.id) || hasMoved(box))

  /** Whether a line goes around what lay there and is gone. */
  function isFreed(connector: CanvasElement, from: Box, to: Box, gone: Box[]): boolean {
    if (!gone.length) return false
    const { points } = routeConnector({ from, to })
    return !isClear(points, gone) && !isSamePlace(points, onPage(connector))
  }

  function followed(connector: CanvasElement): CanvasElement {
    const { connectorFromId, connectorToId, connectorShape, connectorPoints } = connector
    const [from, to] = [find(connectorFromId ?? ''), find(connectorToId ?? '')]
    if (!from || !to) return connector
    const isAsked = !connectorPoints || moved.has(connector.id) || isMoved(from.id) || isMoved(to.id)
    const isStraight = connectorShape === 'straight'
    if (!isAsked && (isStraight || !(blocking.length || left.length))) return connector
    const [start, end] = [endBox(from, find), endBox(to, find)]
    const inWay = (boxes: Obstacle[]) => (isStraight ? [] : between(boxes, start, end, [from.id, to.id], find))
    const isKept = isClear(onPage(connector), inWay(blocking), 0) && !isFreed(connector, start, end, inWay(left))
    if (!isAsked && isKept) return connector
    const next = { ...connector, ...connectorFields(start, end, inWay(obstacles), isStraight) }
    const sides = ['x', 'y', 'width', 'height'] as const
    const isFitted = sides.every((side) => isNear(next[side], connector[side]))
    return isFitted && isSamePlace(onPage(next), onPage(connector)) ? connector : next
  }

  const next = new Map(connectors.map((connector) => [connector.id, followed(connector)]))
  if (connectors.every((connector) => next.get(connector.id) === connector)) return after
  return after.map((element) => next.get(element.id) ?? element)
}

/** Whether the way of a connector leads from one of its ends to the other. */
function isJoined(connector: CanvasElement, find: Find): boolean {
  const [from, to] = [find(connector.connectorFromId ?? ''), find(connector.connectorToId ?? '')]
  if (!from || !to) return true
  const [start, end] = [endBox(from, find), endBox(to, find)]
  const [first, last] = [middleOf(start), middleOf(end)]
  const bounds = boundsBetween(first, last)
  const points = onPage(connector)
  const ends = [points.at(0), points.at(-1)].flatMap((point) => point ?? [])
  const anchors = [anchorOn(start, sideFacing(start, last)), anchorOn(end, sideFacing(end, first))]
  const sides = ['x', 'y', 'width', 'height'] as const
  return sides.every((side) => isNear(bounds[side], connector[side])) && isSamePlace(ends, anchors)
}

function joined(elements: CanvasElement[]): CanvasElement[] {
  const connectors = connectorsOf(elements)
  if (!connectors.length) return elements
  const byId = new Map(elements.map((element) => [element.id, element]))
  const loose = new Set(connectors.filter((connector) => !isJoined(connector, (id) => byId.get(id))))
  if (!loose.size) return elements
  const before = elements.filter((element) => !loose.has(element))
  return syncConnectorBounds(before, elements)
}

/**
 * Gives connectors their way that were stored without one, or of which two people have each moved an end. The very same pages
 * where there are none.
 */
export function withConnectorWays(pages: DesignPage[], known: DesignPage[] = []): DesignPage[] {
  const next = pages.map((page) => {
    const elements = known.includes(page) ? page.elements : joined(page.elements)
    return elements === page.elements ? page : { ...page, elements }
  })
  return next.some((page, place) => page !== pages[place]) ? next : pages
}
