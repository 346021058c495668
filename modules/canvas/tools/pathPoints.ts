import type { Point } from '~/modules/create/services/page/element'
import { commandsToPathString } from '~/modules/vectors/services/paths/pathCommands'
import { nodesToCommands, type PathNode } from '~/modules/vectors/services/paths/pathNodes'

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

/** The nodes of a path as its data, wherever a projection puts them. */
export function pathDataFromAnchors(
  nodes: PathNode[],
  isClosed = false,
  project: (point: Point) => Point = (point) => point,
): string {
  const projected = nodes.map((node) => ({
    ...node,
    ...project(node),
    handleIn: node.handleIn && project(node.handleIn),
    handleOut: node.handleOut && project(node.handleOut),
  }))
  const commands = nodesToCommands(projected, isClosed && nodes.length > 1)
  return commandsToPathString(commands, (value) => String(Number(value.toFixed(2))))
}
