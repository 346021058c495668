import type { Box, Point } from '~/shared/drawing/vectors/geometry'
import { type Cubic, cubicAt, extremesOfCubic, splitCubic } from './curves'
import { boxAround } from './pathBoxes'
import { commandsToPathString, type CurveCommand, type MoveCommand } from './pathCommands'

/** The handles of a smooth point lie on one line, those of a symmetric one are as long as each other, too. */
export type PathNodeType = 'corner' | 'smooth' | 'symmetric'

/** A point of a path that is edited by hand, with the points that bend the line before and after it. */
export type PathNode = Point & {
  id: string
  type: PathNodeType
  handleIn?: Point
  handleOut?: Point
  /** How the line arrives here. Each part of a path begins with an "M". */
  command?: 'M' | 'L' | 'C'
}

export type NodeHandle = 'in' | 'out'

const distance = (from: Point, to: Point) => Math.hypot(to.x - from.x, to.y - from.y)
const opposite = (point: Point, centre: Point): Point => ({ x: 2 * centre.x - point.x, y: 2 * centre.y - point.y })

/** So far from a point, away from another one. */
function awayFrom(centre: Point, point: Point, length: number): Point {
  const angle = Math.atan2(point.y - centre.y, point.x - centre.x)
  return { x: centre.x - Math.cos(angle) * length, y: centre.y - Math.sin(angle) * length }
}

/** So far from a point, towards another one. */
const towards = (from: Point, to: Point, length: number): Point => awayFrom(from, opposite(to, from), length)

const placeOf = ({ x, y }: Point): Point => ({ x, y })

/** A node with its handles where a function puts them. */
export const placeNode = ({ handleIn, handleOut, ...node }: PathNode, place: (point: Point) => Point): PathNode => ({
  ...node,
  ...place(node),
  ...(handleIn && { handleIn: place(handleIn) }),
  ...(handleOut && { handleOut: place(handleOut) }),
})

export const moveNode = (node: PathNode, way: Point): PathNode =>
  placeNode(node, ({ x, y }) => ({ x: x + way.x, y: y + way.y }))

export const cubicBetween = (from: PathNode, to: PathNode): Cubic => [
  placeOf(from),
  from.handleOut ?? placeOf(from),
  to.handleIn ?? placeOf(to),
  placeOf(to),
]

export const isCurved = (from: PathNode, to: PathNode): boolean => !!(from.handleOut ?? to.handleIn)

/** The nodes between which the lines run; that of a closed path back to its start is the last one. */
export function segmentsOf(nodes: PathNode[], isClosed: boolean): [from: PathNode, to: PathNode][] {
  const [first] = nodes
  const ends = isClosed && first && nodes.length > 1 ? [...nodes.slice(1), first] : nodes.slice(1)
  return ends.flatMap((to, index) => {
    const from = nodes[index]
    return from ? [[from, to]] : []
  })
}

export function nodesToCommands(nodes: PathNode[], isClosed = false): (MoveCommand | CurveCommand | { type: 'Z' })[] {
  const [first] = nodes
  if (!first) return []
  const steps = segmentsOf(nodes, isClosed).flatMap(([from, to], index): (MoveCommand | CurveCommand)[] => {
    const [, one, two, { x, y }] = cubicBetween(from, to)
    if (isCurved(from, to)) return [{ type: 'C', x1: one.x, y1: one.y, x2: two.x, y2: two.y, x, y }]
    return index === nodes.length - 1 ? [] : [{ type: 'L', x, y }]
  })
  return [{ type: 'M', ...placeOf(first) }, ...steps, ...(isClosed ? [{ type: 'Z' } as const] : [])]
}

export const nodesToPathData = (nodes: PathNode[], isClosed = false): string =>
  commandsToPathString(nodesToCommands(nodes, isClosed), (value) => value.toFixed(2))

/** Around the lines themselves, which the handles may leave. */
export const nodesBounds = (nodes: PathNode[], isClosed = false): Box =>
  boxAround([
    ...nodes,
    ...segmentsOf(nodes, isClosed).flatMap(([from, to]) =>
      isCurved(from, to) ? extremesOfCubic(cubicBetween(from, to)) : [],
    ),
  ]) ?? { x: 0, y: 0, width: 0, height: 0 }

const changed = (nodes: PathNode[], id: string, change: (node: PathNode, index: number) => PathNode): PathNode[] =>
  nodes.map((node, index) => (node.id === id ? change(node, index) : node))

/** Moves a handle, and the other one as the kind of the point asks; broken off it moves alone. */
export function moveNodeHandle(
  nodes: PathNode[],
  id: string,
  which: NodeHandle,
  { x, y }: Point,
  isBroken = false,
): PathNode[] {
  const [moved, other] = which === 'in' ? (['handleIn', 'handleOut'] as const) : (['handleOut', 'handleIn'] as const)
  return changed(nodes, id, (node) => {
    const next = { ...node, [moved]: { x, y } }
    const still = node[other]
    if (isBroken || node.type === 'corner') return next
    if (node.type === 'symmetric') return { ...next, [other]: opposite({ x, y }, node) }
    return still ? { ...next, [other]: awayFrom(node, { x, y }, distance(node, still)) } : next
  })
}

/** The way to the handles of a point that had none: along the line between its neighbours. */
function newReach(nodes: PathNode[], index: number): Point {
  const [before, node, after] = [nodes[index - 1], nodes[index], nodes[index + 1]]
  if (!node || !(before ?? after)) return { x: 20, y: 0 }
  const [from, to] = [before ?? node, after ?? node]
  const share = before && after ? 0.25 : 0.3
  return { x: (to.x - from.x) * share, y: (to.y - from.y) * share }
}

export function setNodeType(nodes: PathNode[], id: string, type: PathNodeType): PathNode[] {
  return changed(nodes, id, (node, index) => {
    const { handleIn, handleOut } = node
    const next = { ...node, type }
    if (type === 'corner') return next
    if (handleIn && handleOut) {
      const length = distance(node, type === 'symmetric' ? handleOut : handleIn)
      return { ...next, handleIn: awayFrom(node, handleOut, length) }
    }
    const way = newReach(nodes, index)
    const out = handleOut ?? (handleIn ? opposite(handleIn, node) : { x: node.x + way.x, y: node.y + way.y })
    return { ...next, handleOut: out, handleIn: handleIn ?? opposite(out, node) }
  })
}

/** Takes a point out. Where the line was bent there, it stays so between the neighbours. */
export function deleteNode(nodes: PathNode[], id: string): PathNode[] {
  const index = nodes.findIndex((node) => node.id === id)
  const [before, gone, after] = [nodes[index - 1], nodes[index], nodes[index + 1]]
  if (!gone) return nodes
  const kept = nodes.filter((node) => node !== gone)
  if (!before || !after || !(gone.handleIn ?? gone.handleOut ?? before.handleOut ?? after.handleIn)) return kept
  const length = 0.3 * distance(before, after)
  return kept.map((node) => {
    if (node === before) return { ...node, handleOut: towards(before, after, length) }
    return node === after ? { ...node, handleIn: towards(after, before, length) } : node
  })
}

/** Gives a straight line the handles by which it can be bent. */
export function curveSegment(nodes: PathNode[], index: number, isClosed: boolean): PathNode[] {
  const [from, to] = segmentsOf(nodes, isClosed)[index] ?? []
  if (!from || !to) return nodes
  const length = 0.3 * distance(from, to)
  const smooth = ({ type }: PathNode) => (type === 'corner' ? 'smooth' : type)
  return nodes.map((node) => {
    if (node === from) return { ...node, type: smooth(node), handleOut: node.handleOut ?? towards(from, to, length) }
    if (node !== to || node.handleIn) return node
    return { ...node, type: smooth(node), handleIn: towards(to, from, length) }
  })
}

export type PlaceOnPath = { segmentIndex: number; t: number; point: Point; distance: number }

const samples = 50

function sharesNear([from, to]: [PathNode, PathNode], { x, y }: Point): number[] {
  if (isCurved(from, to)) return Array.from({ length: samples + 1 }, (_, step) => step / samples)
  const [wide, high] = [to.x - from.x, to.y - from.y]
  const length = wide ** 2 + high ** 2
  return length ? [Math.max(0, Math.min(1, ((x - from.x) * wide + (y - from.y) * high) / length))] : []
}

/** A curve never leaves the box around its ends and handles, so most of a long path need not be looked at. */
function isWorthLooking([from, to]: [PathNode, PathNode], { x, y }: Point, reach: number): boolean {
  const box = boxAround(cubicBetween(from, to))
  return (
    !!box && x > box.x - reach && x < box.x + box.width + reach && y > box.y - reach && y < box.y + box.height + reach
  )
}

/** The place on the lines of a path that is nearest to a point, unless it is further away than the tolerance. */
export function findNearestSegmentPoint(
  nodes: PathNode[],
  { x, y }: Point,
  tolerance = 10,
  isClosed = false,
): PlaceOnPath | undefined {
  let nearest: PlaceOnPath | undefined
  for (const [segmentIndex, segment] of segmentsOf(nodes, isClosed).entries()) {
    const [from, to] = segment
    if (!isWorthLooking(segment, { x, y }, nearest?.distance ?? tolerance)) continue
    for (const t of sharesNear(segment, { x, y })) {
      const point = isCurved(from, to)
        ? cubicAt(cubicBetween(from, to), t)
        : { x: from.x + (to.x - from.x) * t, y: from.y + (to.y - from.y) * t }
      const away = distance(point, { x, y })
      if (away < (nearest?.distance ?? tolerance)) nearest = { segmentIndex, t, point, distance: away }
    }
  }
  return nearest
}

/** Adds a point on a line, which keeps its form. */
export function insertNodeOnSegment(nodes: PathNode[], index: number, t: number, isClosed = false): PathNode[] {
  const [from, to] = segmentsOf(nodes, isClosed)[index] ?? []
  if (!from || !to) return nodes
  const id = crypto.randomUUID()
  const { left, right } = splitCubic(cubicBetween(from, to), t)
  const straight = { x: from.x + (to.x - from.x) * t, y: from.y + (to.y - from.y) * t }
  const added: PathNode = isCurved(from, to)
    ? { id, type: 'smooth', ...left[3], handleIn: left[2], handleOut: right[1], command: 'C' }
    : { id, type: 'corner', ...straight, command: 'L' }
  const bent = isCurved(from, to)
    ? nodes.map((node) => ({
        ...node,
        ...(node === from && { handleOut: left[1] }),
        ...(node === to && { handleIn: right[2] }),
      }))
    : nodes
  return bent.toSpliced(index + 1, 0, added)
}
