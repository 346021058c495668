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
export const computePathBounds = ({ commands }: PathData): Box =>
  boxAround(commands.flatMap(pointsOf)) ?? { x: 0, y: 0, width: 0, height: 0 }

/** The same for path data; nothing for a path without points. */
export function pathBounds(data: string): Box | undefined {
  const points = parsePathData(data).flatMap(pointsOf)
  return points.every(isFinitePoint) ? boxAround(points) : undefined
}

/** The same for what is drawn anyhow: never without a size. */
export function commandPointsBounds(commands: PathCommand[]): Box {
  const box = boxAround(commands.flatMap(pointsOf).filter(isFinitePoint))
  return box
    ? { ...box, width: Math.max(box.width, 1), height: Math.max(box.height, 1) }
    : { x: 0, y: 0, width: 100, height: 100 }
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

/** The box of a path with round corners: top left, top right, bottom right, bottom left. */
export function roundedRectCommands(commands: PathCommand[], radii: [number, number, number, number]): PathCommand[] {
  const { x, y, width, height } = commandPointsBounds(commands)
  const most = Math.min(width, height) / 2
  const [a = 0, b = 0, c = 0, d = 0] = radii.map((radius) => Math.max(0, Math.min(radius, most)))
  const [right, bottom] = [x + width, y + height]
  return [
    { type: 'M', x: x + a, y },
    { type: 'L', x: right - b, y },
    { type: 'Q', x1: right, y1: y, x: right, y: y + b },
    { type: 'L', x: right, y: bottom - c },
    { type: 'Q', x1: right, y1: bottom, x: right - c, y: bottom },
    { type: 'L', x: x + d, y: bottom },
    { type: 'Q', x1: x, y1: bottom, x, y: bottom - d },
    { type: 'L', x, y: y + a },
    { type: 'Q', x1: x, y1: y, x: x + a, y },
    { type: 'Z' },
  ]
}

/** The sign of a picture that is missing, in the middle of its box. */
export function imagePlaceholderIconPath(width: number, height: number, size: number): string {
  const unit = size / 24
  const round = (value: number) => Number(value.toFixed(2))
  const at = (x: number, y: number) =>
    `${round((width - size) / 2 + x * unit)},${round((height - size) / 2 + y * unit)}`
  const radius = round(1.5 * unit)
  const arc = (x: number) => `A${radius},${radius} 0 1,0 ${at(x, 8.5)}`
  return [
    `M${at(5, 3)} L${at(19, 3)} Q${at(21, 3)} ${at(21, 5)} L${at(21, 19)} Q${at(21, 21)} ${at(19, 21)}`,
    `L${at(5, 21)} Q${at(3, 21)} ${at(3, 19)} L${at(3, 5)} Q${at(3, 3)} ${at(5, 3)} Z`,
    `M${at(7, 8.5)} ${arc(10)} ${arc(7)} Z`,
    `M${at(21, 15)} L${at(16, 10)} L${at(5, 21)}`,
  ].join(' ')
}
