import type { Point } from '~/shared/drawing/page/element'
import { distanceToLine } from '~/shared/drawing/vectors/paths/distanceToLine'
import { commandsToPathString } from '~/shared/drawing/vectors/paths/pathCommands'
import { nodesToCommands, type PathNode, placeNode } from '~/shared/drawing/vectors/paths/pathNodes'

const at = ({ x, y }: Point, from: Point, to: Point, share: number): Point => ({
  x: x + (to.x - from.x) * share,
  y: y + (to.y - from.y) * share,
})

/** A curve through every point of a stroke. */
export function smoothFreehandPoints(points: Point[], tension = 0.5): PathNode[] {
  const node = ({ x, y }: Point, index: number): PathNode => {
    return { id: crypto.randomUUID(), type: 'corner', x, y, command: index ? 'L' : 'M' }
  }
  if (points.length < 3) return points.map(node)
  const near = (index: number) => points[Math.max(0, Math.min(points.length - 1, index))] ?? { x: 0, y: 0 }
  return points.map((point, index) => ({
    ...node(point, index),
    ...(index > 0 && {
      type: 'smooth' as const,
      command: 'C' as const,
      handleIn: at(point, near(index + 1), near(index - 1), tension / 3),
    }),
    ...(index < points.length - 1 && { handleOut: at(point, near(index - 1), near(index + 1), tension / 3) }),
  }))
}

/** As far along the line through its neighbours as the tension takes it towards one of them. */
function handleTowards(node: Point, neighbour: Point, other: Point, tension: number): Point {
  const way = { x: neighbour.x - other.x, y: neighbour.y - other.y }
  const share = (tension * Math.hypot(neighbour.x - node.x, neighbour.y - node.y)) / (Math.hypot(way.x, way.y) || 1)
  return { x: node.x + way.x * share, y: node.y + way.y * share }
}

/** Gives the points of a path the handles that they miss. Corners without handles stay corners. */
export function smoothPathPoints(nodes: PathNode[], tension = 0.4): PathNode[] {
  if (nodes.length < 2) return nodes
  return nodes.map((node, index): PathNode => {
    const [before, after] = [nodes[index - 1], nodes[index + 1]]
    const isPlain = !node.handleIn && !node.handleOut
    if (node.type === 'corner' && isPlain) return { ...node, command: index ? 'L' : 'M' }
    const isBetween = !!before && !!after
    const kept = node.type === 'smooth' || isBetween ? node : undefined
    return {
      ...node,
      type: kept && node.type !== 'symmetric' ? 'smooth' : node.type,
      command: index ? 'C' : 'M',
      handleIn: kept?.handleIn ?? (before && handleTowards(node, before, after ?? node, tension)),
      handleOut: kept?.handleOut ?? (after && handleTowards(node, after, before ?? node, tension)),
    }
  })
}

const pieceLength = 64

/** One piece of a stroke that is being drawn, bent as if the whole stroke were looked at. */
export function strokePiece(points: Point[], start: number): string {
  const before = Math.max(0, start - 1)
  const nodes = smoothFreehandPoints(points.slice(before, start + pieceLength + 2))
  return pathDataFromAnchors(nodes.slice(start - before, start - before + pieceLength + 1))
}

/** The stroke in pieces, of which only the last ones are written again. */
export function growStroke(pieces: string[], points: Point[]): string[] {
  const settled = Math.max(0, pieces.length - 2)
  const count = Math.ceil((points.length - 1) / pieceLength)
  return [
    ...pieces.slice(0, settled),
    ...Array.from({ length: count - settled }, (_, index) => strokePiece(points, (settled + index) * pieceLength)),
  ]
}

/** The points that a line needs to stay within the tolerance of all of them. */
export function simplifyLine(points: Point[], tolerance: number): Point[] {
  const kept = new Set([0, points.length - 1])
  const waiting: [number, number][] = [[0, points.length - 1]]
  for (let range = waiting.pop(); range; range = waiting.pop()) {
    const [start, end] = range
    const [from, to] = [points[start], points[end]]
    let [furthest, distance] = [0, tolerance]
    for (let index = start + 1; from && to && index < end; index += 1) {
      const away = distanceToLine(points[index] ?? from, from, to)
      if (away > distance) [furthest, distance] = [index, away]
    }
    if (!furthest) continue
    kept.add(furthest)
    waiting.push([start, furthest], [furthest, end])
  }
  return points.filter((_, index) => kept.has(index))
}

/** A stroke as few points that are easy to edit, and as smooth as the hand meant it. */
export function strokeNodes(points: Point[], tolerance: number): PathNode[] {
  const kept = simplifyLine(points, tolerance)
  return smoothPathPoints(
    kept.map(({ x, y }, index) => ({
      id: crypto.randomUUID(),
      type: index && index < kept.length - 1 ? 'smooth' : 'corner',
      x,
      y,
    })),
  )
}

/** The nodes of a path as its data, wherever a projection puts them. */
export function pathDataFromAnchors(
  nodes: PathNode[],
  isClosed = false,
  project: (point: Point) => Point = ({ x, y }) => ({ x, y }),
): string {
  const projected = nodes.map((node) => placeNode(node, project))
  const commands = nodesToCommands(projected, isClosed && nodes.length > 1)
  return commandsToPathString(commands, (value) => String(Number(value.toFixed(2))))
}
