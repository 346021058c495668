import type { Box, CanvasElement, ElementPatch, Point } from '~/shared/drawing/page/element'
import { containerMatrix, elementMatrix, pageBox } from '~/shared/drawing/page/elementGeometry'
import { multiply, overlaps, unionOf } from '~/shared/drawing/vectors/geometry'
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

/** Boxes of the page that a line between two others goes around. */
export function boxesInWay(elements: CanvasElement[], joined: (string | undefined)[]): Box[] {
  const byId = new Map(elements.map((element) => [element.id, element]))
  const find = (id: string) => byId.get(id)
  const own = new Set(joined.flatMap((id) => Array.from(around(id, find), (element) => element.id)))
  return elements.flatMap((element) =>
    passable.has(element.type) || element.visible === false || own.has(element.id) ? [] : pageBox(element, find),
  )
}

/** Whether a box may be in the way of a line between two others. */
export const isBetween = (box: Box, from: Box, to: Box): boolean =>
  overlaps(box, grown(unionOf([from, to]) ?? from, surroundings))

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
  const old = new Map(before.map((element) => [element.id, element]))
  const find: Find = (id) => byId.get(id)
  const moved = new Set<string>()
  for (const element of after) {
    const former = old.get(element.id)
    if (former === element) continue
    const fields: readonly (keyof CanvasElement)[] = element.type === 'connector' ? [...placing, ...joining] : placing
    if (!former || fields.some((field) => former[field] !== element[field])) moved.add(element.id)
  }
  if (!moved.size) return after
  const isMoved = (id: string | undefined) => Array.from(around(id, find)).some((element) => moved.has(element.id))

  const obstacles = after.flatMap((element) => {
    if (passable.has(element.type) || element.visible === false) return []
    return [{ id: element.id, parentId: element.parentId, box: pageBox(element, find) }]
  })
  const blocking = obstacles.filter(({ id }) => isMoved(id))

  function followed(connector: CanvasElement): CanvasElement {
    const [from, to] = [find(connector.connectorFromId ?? ''), find(connector.connectorToId ?? '')]
    if (!from || !to) return connector
    const isAsked = moved.has(connector.id) || isMoved(from.id) || isMoved(to.id) || !connector.connectorPoints
    const own = new Set([from, to].flatMap(({ id }) => Array.from(around(id, find), (element) => element.id)))
    const isForeign = ({ id, parentId = '' }: (typeof obstacles)[number]) =>
      !own.has(id) && parentId !== from.id && parentId !== to.id
    const isStraight = connector.connectorShape === 'straight'
    if (!isAsked) {
      const inWay = isStraight ? [] : blocking.filter(isForeign)
      if (
        !inWay.length ||
        isClear(
          onPage(connector),
          inWay.map(({ box }) => box),
          0,
        )
      )
        return connector
    }
    const [start, end] = [endBox(from, find), endBox(to, find)]
    const inWay = isStraight
      ? []
      : obstacles.filter((one) => isForeign(one) && isBetween(one.box, start, end)).map(({ box }) => box)
    const next = { ...connector, ...connectorFields(start, end, inWay, isStraight) }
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
