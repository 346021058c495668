import type { Box, Point } from '~/shared/drawing/vectors/geometry'
import { extremesOfCubic } from './curves'
import { parsePathData, type PathCommand, type PathData, toCurves } from './pathCommands'

/** Around any number of points; nothing for none. */
export function boxAround(points: Iterable<Point>): Box | undefined {
  // A long stroke has more points than a function takes arguments.
  let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity]
  for (const { x, y } of points) {
    ;[left, right] = [Math.min(left, x), Math.max(right, x)]
    ;[top, bottom] = [Math.min(top, y), Math.max(bottom, y)]
  }
  return left <= right && top <= bottom ? { x: left, y: top, width: right - left, height: bottom - top } : undefined
}

/** The end of a command and the points that bend it. */
function pointsOf(command: PathCommand): Point[] {
  if (command.type === 'Z') return []
  const end = { x: command.x, y: command.y }
  if (command.type !== 'C' && command.type !== 'Q') return [end]
  const first = { x: command.x1, y: command.y1 }
  return command.type === 'C' ? [first, { x: command.x2, y: command.y2 }, end] : [first, end]
}

/** Around the lines of a path themselves, which their bending points may leave. */
export function drawnBounds(commands: PathCommand[]): Box | undefined {
  const points: Point[] = []
  let at: Point = { x: 0, y: 0 }
  for (const command of toCurves(commands)) {
    if (command.type === 'Z') continue
    const end = { x: command.x, y: command.y }
    if (command.type !== 'C') points.push(end)
    else points.push(...extremesOfCubic([at, { x: command.x1, y: command.y1 }, { x: command.x2, y: command.y2 }, end]))
    at = end
  }
  return boxAround(points)
}

const isFinitePoint = ({ x, y }: Point) => Number.isFinite(x) && Number.isFinite(y)

/** Around the ends and the bending points of a path, which may lie outside of its curves. */
export function computePathBounds({ commands }: PathData): Box {
  // Two arcs make a circle, whose ends lie on one line.
  const lines = commands.some(({ type }) => type === 'A') ? toCurves(commands) : commands
  return boxAround(lines.flatMap(pointsOf)) ?? { x: 0, y: 0, width: 0, height: 0 }
}

/** The same for path data; nothing for a path without points. */
export function pathBounds(data: string): Box | undefined {
  const points = parsePathData(data).flatMap(pointsOf)
  return points.every(isFinitePoint) ? boxAround(points) : undefined
}

const isLevel = (one: number, other: number) => Math.abs(one - other) < 0.01

export function isAxisAlignedRectPath(commands: PathCommand[]): boolean {
  if (commands.some(({ type }) => type === 'C' || type === 'Q' || type === 'A')) return false
  const points = commands.flatMap(pointsOf)
  const [first, last] = [points[0], points.at(-1)]
  if (first && last && points.length > 1 && isLevel(first.x, last.x) && isLevel(first.y, last.y)) points.pop()
  if (points.length !== 4) return false
  return points.every(({ x, y }, index) => {
    const next = points[(index + 1) % 4] ?? { x, y }
    return isLevel(x, next.x) !== isLevel(y, next.y)
  })
}
