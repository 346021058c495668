import type { Box, CanvasElement, ElementPatch, Point } from '~/shared/drawing/page/element'
import { containerMatrix, elementMatrix, pageBox } from '~/shared/drawing/page/elementGeometry'
import { multiply, unionOf } from '~/shared/drawing/vectors/geometry'
import { isClear, routeConnector } from './routeConnector'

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
 * moved, or whose way has been blocked, find a new one; the very same elements where there is none.
 */
export function syncConnectorBounds(before: CanvasElement[], after: CanvasElement[]): CanvasElement[] {
  const connectors = connectorsOf(after).filter(
    ({ connectorFromId, connectorToId }) => connectorFromId && connectorToId,
  )
  if (!connectors.length || before === after) return after
  const byId = new Map(after.map((element) => [element.id, element]))
  const find: Find = (id) => byId.get(id)
  const moved = movedBetween(before, after)
  if (!moved.size) return after
  const isMoved = (id: string | undefined) => {
    for (const element of around(id, find)) if (moved.has(element.id)) return true
    return false
  }
  const obstacles = obstaclesOn(after, find)
  const blocking = obstacles.filter(({ id, parentId }) => moved.has(id) || (parentId && isMoved(parentId)))

  function followed(connector: CanvasElement): CanvasElement {
    const { connectorFromId, connectorToId, connectorShape, connectorPoints } = connector
    const [from, to] = [find(connectorFromId ?? ''), find(connectorToId ?? '')]
    if (!from || !to) return connector
    const isAsked = !connectorPoints || moved.has(connector.id) || isMoved(from.id) || isMoved(to.id)
    const isStraight = connectorShape === 'straight'
    if (!isAsked && (isStraight || !blocking.length)) return connector
    const [start, end] = [endBox(from, find), endBox(to, find)]
    const inWay = (boxes: Obstacle[]) => (isStraight ? [] : between(boxes, start, end, [from.id, to.id], find))
    if (!isAsked && isClear(onPage(connector), inWay(blocking), 0)) return connector
    const next = { ...connector, ...connectorFields(start, end, inWay(obstacles), isStraight) }
    const sides = ['x', 'y', 'width', 'height'] as const
    const isFitted = sides.every((side) => isNear(next[side], connector[side]))
    return isFitted && isSamePlace(onPage(next), onPage(connector)) ? connector : next
  }

  const next = new Map(connectors.map((connector) => [connector.id, followed(connector)]))
  if (connectors.every((connector) => next.get(connector.id) === connector)) return after
  return after.map((element) => next.get(element.id) ?? element)
}

/** Gives connectors a way that were stored without one. */
export function withConnectorWays(elements: CanvasElement[]): CanvasElement[] {
  return connectorsOf(elements).some(({ connectorPoints }) => !connectorPoints)
    ? syncConnectorBounds([], elements)
    : elements
}
