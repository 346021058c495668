import type { Point } from '~/shared/drawing/vectors/geometry'
import type { Contour } from '~/shared/drawing/vectors/paths/contours'
import { commandsToPathString, type PathCommand } from '~/shared/drawing/vectors/paths/pathCommands'
import {
  findNearestSegmentPoint,
  insertNodeOnSegment,
  nodesToCommands,
  type PathNode,
  type PlaceOnPath,
} from '~/shared/drawing/vectors/paths/pathNodes'

/** A point of a path, in pixels of the photo. */
export type PenAnchor = PathNode
export type PenPath = { anchors: PenAnchor[]; closed: boolean }

export const contourOf = ({ anchors, closed }: PenPath): Contour => ({ nodes: anchors, isClosed: closed })
export const penPathOf = ({ nodes, isClosed }: Contour): PenPath => ({ anchors: nodes, closed: isClosed })

const away = (from: Point, to: Point): Point => ({ x: to.x - from.x, y: to.y - from.y })
const lengthOf = ({ x, y }: Point) => Math.hypot(x, y)

/** How far a neighbour counts that isn't there. */
const usualDistance = 60

/** Makes a curve of a corner, with handles along the way from one neighbour to the other, and a corner of a curve. */
export function cycleAnchorType(anchor: PenAnchor, index: number, anchors: PenAnchor[], closed: boolean): PenAnchor {
  const { handleIn: _, handleOut, ...point } = anchor
  if (anchor.type !== 'corner') return { ...point, type: 'corner' }
  const before = anchors[index - 1] ?? (closed ? anchors.at(-1) : undefined)
  const after = anchors[index + 1] ?? (closed ? anchors[0] : undefined)
  const into = before ? away(before, anchor) : after ? away(anchor, after) : { x: 1, y: 0 }
  const out = after ? away(anchor, after) : before ? away(before, anchor) : { x: 1, y: 0 }
  const mean = { x: (into.x + out.x) / 2, y: (into.y + out.y) / 2 }
  const distances = [before, after].map((beside) => (beside ? lengthOf(away(anchor, beside)) : usualDistance))
  const reach = Math.min(...distances) / 3 / (lengthOf(mean) || 1)
  const next = handleOut ?? { x: anchor.x + mean.x * reach, y: anchor.y + mean.y * reach }
  const mirrored = { x: 2 * anchor.x - next.x, y: 2 * anchor.y - next.y }
  return { ...point, type: 'smooth', handleOut: next, handleIn: mirrored }
}

/** The way from the last point to where the pointer is. */
const wayTo = ({ handleOut }: PenAnchor, { x, y }: Point): PathCommand =>
  handleOut ? { type: 'C', x1: handleOut.x, y1: handleOut.y, x2: x, y2: y, x, y } : { type: 'L', x, y }

/** The path as SVG writes it. While it is open, a line follows the pointer. */
export function penPathToSvg({ anchors, closed }: PenPath, pointer: Point | null = null): string {
  const last = anchors.at(-1)
  const drawn: PathCommand[] = nodesToCommands(anchors, closed && anchors.length > 1)
  return commandsToPathString(last && pointer && !closed ? [...drawn, wayTo(last, pointer)] : drawn)
}

/** Adds a point on a line, which keeps its form. */
export function insertAnchorOnSegment(
  path: PenPath,
  segIdx: number,
  t: number,
): { path: PenPath; newAnchorIdx: number } {
  const anchors = insertNodeOnSegment(path.anchors, segIdx, t, path.closed)
  return { path: { ...path, anchors }, newAnchorIdx: segIdx + 1 }
}

/** The place on a path that is nearest to a point, unless it is further away than that. */
export const hitPenPath = ({ anchors, closed }: PenPath, at: Point, distance: number): PlaceOnPath | undefined =>
  findNearestSegmentPoint(anchors, at, distance, closed)
