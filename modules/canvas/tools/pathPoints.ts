import type { Box, PathNode, Point } from '~/modules/create/services/page/element'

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
  const write = (...points: Point[]) =>
    points
      .map(project)
      .map(({ x, y }) => `${Number(x.toFixed(2))} ${Number(y.toFixed(2))}`)
      .join(' ')
  const segment = (from: PathNode, to: PathNode) =>
    from.handleOut || to.handleIn ? `C ${write(from.handleOut ?? from, to.handleIn ?? to, to)}` : `L ${write(to)}`
  const parts = nodes.map((node, index) => {
    const before = nodes[index - 1]
    return before ? segment(before, node) : `M ${write(node)}`
  })
  const [first, last] = [nodes[0], nodes.at(-1)]
  return [...parts, ...(isClosed && first && last && nodes.length > 1 ? [segment(last, first), 'Z'] : [])].join(' ')
}

const stepsPerCurve = 32

/** Around the path itself, which its handles may leave. */
export function boundsOfNodes(nodes: PathNode[]): Box {
  const points = nodes.flatMap((node, index): Point[] => {
    const before = nodes[index - 1]
    if (!before || (!before.handleOut && !node.handleIn)) return [node]
    const [first, second] = [before.handleOut ?? before, node.handleIn ?? node]
    return Array.from({ length: stepsPerCurve }, (_, step) => {
      const end = (step + 1) / stepsPerCurve
      const start = 1 - end
      const along = (axis: 'x' | 'y') =>
        start ** 3 * before[axis] +
        3 * start ** 2 * end * first[axis] +
        3 * start * end ** 2 * second[axis] +
        end ** 3 * node[axis]
      return { x: along('x'), y: along('y') }
    })
  })
  // A long stroke has more points than a function takes arguments.
  let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity]
  for (const { x, y } of points) {
    ;[left, right] = [Math.min(left, x), Math.max(right, x)]
    ;[top, bottom] = [Math.min(top, y), Math.max(bottom, y)]
  }
  return { x: left, y: top, width: right - left, height: bottom - top }
}
