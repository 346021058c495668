import type { Point } from '~/shared/drawing/vectors/geometry'
import { flattenArc } from './arcs'
import { flattenCubic } from './curves'
import type { PathCommand, PathData } from './pathCommands'

const near = 1e-6

function quadraticPoints(
  from: Point,
  { x1, y1, x, y }: { x1: number; y1: number; x: number; y: number },
  steps: number,
) {
  return Array.from({ length: steps }, (_, step): Point => {
    const share = (step + 1) / steps
    const rest = 1 - share
    return {
      x: rest * rest * from.x + 2 * rest * share * x1 + share * share * x,
      y: rest * rest * from.y + 2 * rest * share * y1 + share * share * y,
    }
  })
}

/** The points that a command adds to those before it; those of a curve lie evenly on it. */
export function flattenCommand(from: Point, command: PathCommand, steps: number): Point[] {
  if (command.type === 'Z') return []
  const to = { x: command.x, y: command.y }
  if (command.type === 'A') return flattenArc(from, command, steps)
  if (command.type === 'Q') return quadraticPoints(from, command, steps)
  if (command.type !== 'C') return [to]
  return flattenCubic([from, { x: command.x1, y: command.y1 }, { x: command.x2, y: command.y2 }, to], steps)
}

/** The areas that a path encloses, each as the points around it. */
export function flattenPathToRings({ commands }: PathData, steps = 20): Point[][] {
  const rings: Point[][] = []
  let ring: Point[] = []
  let at: Point = { x: 0, y: 0 }
  let start = at
  for (const command of commands) {
    if (command.type === 'M') {
      if (ring.length) rings.push(ring)
      ring = []
    }
    if (command.type === 'Z') {
      if (ring.length > 2) rings.push(ring)
      ring = []
      at = start
      continue
    }
    // What follows a closed part without a move begins where that did.
    if (!ring.length && command.type !== 'M') ring.push(at)
    for (const point of flattenCommand(at, command, steps)) ring.push(point)
    at = { x: command.x, y: command.y }
    if (command.type === 'M') start = at
  }
  return ring.length > 2 ? [...rings, ring] : rings
}

/** A closed line names its first point once. */
function closed(points: Point[]): Point[] {
  const [first] = points
  const last = first
    ? points.findLastIndex((point) => Math.abs(point.x - first.x) > near || Math.abs(point.y - first.y) > near)
    : -1
  return points.slice(0, Math.max(last, 0) + 1)
}

/** All lines of a path, open ones too, as the points along them. */
export function flattenPathToPolygons(commands: PathCommand[], steps = 8): Point[][] {
  const lines: Point[][] = []
  let line: Point[] = []
  let at: Point = { x: 0, y: 0 }
  for (const command of commands) {
    if (command.type === 'Z') {
      if (line.length) lines.push(closed(line))
      line = []
      continue
    }
    if (command.type === 'M') {
      if (line.length) lines.push(line)
      line = []
    }
    for (const point of flattenCommand(at, command, steps)) line.push(point)
    at = { x: command.x, y: command.y }
  }
  return line.length ? [...lines, line] : lines
}
