/*
 * Turns path commands into nodes with handles for editing, and back again. Commands become curves
 * and lines first, then each move opens a contour and each later command adds a node, giving its
 * control points to the nodes at either end. Closing, typing and numbering come last, because they
 * need the handles of the finished contour.
 */
import type { Point } from '~/shared/drawing/vectors/geometry'
import { type PathCommand, toCurves } from './pathCommands'
import { nodesToCommands, type PathNode, type PathNodeType } from './pathNodes'

/** One part of a path: a hole and the area around it are two. */
export type Contour = { nodes: PathNode[]; isClosed: boolean }

const isSame = (one: Point, other: Point) => Math.hypot(one.x - other.x, one.y - other.y) < 0.02

/** By how its handles lie. */
function typeOf({ x, y, handleIn, handleOut }: PathNode): PathNodeType {
  if (!handleIn || !handleOut) return 'corner'
  // Both vectors point along the direction of travel, so a positive dot product means that the
  // path goes on rather than turning back.
  const [before, after] = [
    { x: x - handleIn.x, y: y - handleIn.y },
    { x: handleOut.x - x, y: handleOut.y - y },
  ]
  const lengths = [Math.hypot(before.x, before.y), Math.hypot(after.x, after.y)]
  const [one = 0, other = 0] = lengths
  const isStraight =
    before.x * after.x + before.y * after.y > 0 &&
    Math.abs(before.x * after.y - before.y * after.x) < 0.02 * one * other + 0.001
  if (!isStraight) return 'corner'
  // With handles 10 before and 10 after on one line the node is symmetric, with 10 and 20 it is
  // smooth.
  return Math.abs(one - other) < 0.02 * one + 0.01 ? 'symmetric' : 'smooth'
}

/** A closed path may name its first point again at its end: that is one point. */
function closeContour({ nodes, isClosed }: Contour): Contour {
  const [first, last] = [nodes[0], nodes.at(-1)]
  if (!isClosed || !first || !last || nodes.length < 2 || !isSame(first, last)) return { nodes, isClosed }
  // The curve that closes the path ended at the repeated point, so its handle moves to the first
  // node before that point is dropped.
  return { nodes: [{ ...first, handleIn: last.handleIn }, ...nodes.slice(1, -1)], isClosed }
}

/** A path as the points by which it can be edited. Their ids are their places in it. */
export function contoursOfPath(commands: PathCommand[]): Contour[] {
  const contours: Contour[] = []
  for (const command of toCurves(commands)) {
    const current = contours.at(-1)
    if (command.type === 'Z') {
      if (current) current.isClosed = true
      continue
    }
    const { x, y } = command
    const node: PathNode = { id: '', type: 'corner', x, y }
    if (command.type === 'M') contours.push({ nodes: [node], isClosed: false })
    else {
      const before = current?.nodes.at(-1)
      if (command.type === 'C') {
        const [out, into] = [
          { x: command.x1, y: command.y1 },
          { x: command.x2, y: command.y2 },
        ]
        // The first control point belongs to the node before. One that lies on its own node bends
        // nothing there and is left out.
        if (before && !isSame(out, before)) before.handleOut = out
        if (!isSame(into, node)) node.handleIn = into
      }
      current?.nodes.push(node)
    }
  }
  // Closing has to come first: it removes a node that would otherwise take a number, and may give
  // the first node the handle that decides its type.
  return numbered(contours.map(closeContour))
}

function numbered(contours: Contour[]): Contour[] {
  // Counts on across contours, so ids are unique in the whole path: after a contour of three nodes
  // the next begins with point-4.
  let count = 0
  return contours.map(({ nodes, isClosed }) => ({
    isClosed,
    nodes: nodes.map((node, index) => {
      const before = nodes[index - 1] ?? (isClosed ? nodes.at(-1) : undefined)
      // One handle at either end of an edge is enough to make it a curve.
      const command = index === 0 ? 'M' : (before?.handleOut ?? node.handleIn) ? 'C' : 'L'
      return { ...node, id: `point-${++count}`, type: typeOf(node), command }
    }),
  }))
}

export const contoursToCommands = (contours: Contour[]): PathCommand[] =>
  contours.flatMap(({ nodes, isClosed }) => nodesToCommands(nodes, isClosed))
