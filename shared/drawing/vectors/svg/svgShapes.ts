/*
 * Turns the basic shapes of a drawing into path data, so that whatever handles paths can handle
 * them too. shapeToPathData looks up the writer for a tag in one table, and isShapeTag asks the
 * same table, so a new shape needs just an entry there. Missing numbers count as 0.
 * roughPathBounds goes the other way and estimates a box from path data.
 */
import type { Box } from '~/shared/drawing/vectors/geometry'
import { boxAround } from '~/shared/drawing/vectors/paths/pathBoxes'
import { attributeOf, numberOf, numbersIn, type SvgNode } from './svgNode'

/** How far the handles of a quarter of a circle reach. */
const quarter = 0.5522847498

type Radii = { rx: number; ry: number }

/** One radius stands for both; neither is longer than half a side. */
export function cornersOfRect(rect: SvgNode): Radii {
  // A radius that is absent stays undefined so that the other can stand in for it, while a written
  // "0" is kept as zero.
  const [rx, ry] = ['rx', 'ry'].map((name) => (attributeOf(rect, name) ? numberOf(rect, name) : undefined))
  // With one radius of 30 on a rectangle of 100 by 40, rx stays 30 and ry is cut to 20. A negative
  // radius becomes 0.
  const within = (radius: number | undefined, side: string) =>
    Math.max(0, Math.min(radius ?? 0, numberOf(rect, side) / 2))
  return { rx: within(rx ?? ry, 'width'), ry: within(ry ?? rx, 'height') }
}

export function rectToPathData(rect: SvgNode): string {
  const [x, y, width, height] = ['x', 'y', 'width', 'height'].map((name) => numberOf(rect, name)) as [
    number,
    number,
    number,
    number,
  ]
  const [right, bottom] = [x + width, y + height]
  const { rx, ry } = cornersOfRect(rect)
  // A corner needs both radii; if either is zero, all corners are square.
  if (!rx || !ry) return `M${x},${y} L${right},${y} L${right},${bottom} L${x},${bottom} Z`
  // The last flag makes each arc turn clockwise, which matches the order of the corners below: top
  // right, bottom right, bottom left, top left.
  const arc = `A${rx},${ry} 0 0 1`
  return [
    `M${x + rx},${y} L${right - rx},${y} ${arc} ${right},${y + ry}`,
    `L${right},${bottom - ry} ${arc} ${right - rx},${bottom}`,
    `L${x + rx},${bottom} ${arc} ${x},${bottom - ry}`,
    `L${x},${y + ry} ${arc} ${x + rx},${y} Z`,
  ].join(' ')
}

/**
 * Four curves run clockwise from the top, each a quarter. With rx 10 the handles reach about 5.52
 * sideways from the top and bottom points.
 */
function roundPath(shape: SvgNode, { rx, ry }: Radii): string {
  const [x, y] = [numberOf(shape, 'cx'), numberOf(shape, 'cy')]
  const [kx, ky] = [quarter * rx, quarter * ry]
  return [
    `M${x},${y - ry}`,
    `C${x + kx},${y - ry} ${x + rx},${y - ky} ${x + rx},${y}`,
    `C${x + rx},${y + ky} ${x + kx},${y + ry} ${x},${y + ry}`,
    `C${x - kx},${y + ry} ${x - rx},${y + ky} ${x - rx},${y}`,
    `C${x - rx},${y - ky} ${x - kx},${y - ry} ${x},${y - ry} Z`,
  ].join(' ')
}

export const circleToPathData = (circle: SvgNode): string =>
  roundPath(circle, { rx: numberOf(circle, 'r'), ry: numberOf(circle, 'r') })

export const ellipseToPathData = (ellipse: SvgNode): string =>
  roundPath(ellipse, { rx: numberOf(ellipse, 'rx'), ry: numberOf(ellipse, 'ry') })

/** The corners of a polygon; a last number without a partner is none. */
export function pointsOf(shape: SvgNode): [number, number][] {
  const numbers = numbersIn(attributeOf(shape, 'points'))
  return Array.from({ length: Math.floor(numbers.length / 2) }, (_, index) => [
    numbers[index * 2] ?? 0,
    numbers[index * 2 + 1] ?? 0,
  ])
}

function pointsPath(shape: SvgNode): string {
  const points = pointsOf(shape).map((point) => point.join(','))
  // A single point draws no line and gives an empty path. A polygon is closed, a polyline stays
  // open.
  return points.length > 1 ? `M${points.join(' L')}${shape.tag === 'polygon' ? ' Z' : ''}` : ''
}

const writers: Record<string, (shape: SvgNode) => string> = {
  path: (path) => attributeOf(path, 'd') ?? '',
  rect: rectToPathData,
  circle: circleToPathData,
  ellipse: ellipseToPathData,
  polygon: pointsPath,
  polyline: pointsPath,
  line: (line) => `M${numberOf(line, 'x1')},${numberOf(line, 'y1')} L${numberOf(line, 'x2')},${numberOf(line, 'y2')}`,
}

export const isShapeTag = (tag: string): boolean => tag in writers

/** Any shape as path data; empty for what is none. */
export const shapeToPathData = (shape: SvgNode): string => writers[shape.tag]?.(shape) ?? ''

/** Around all numbers of a path in pairs: quick, and no more exact than that. */
export function roughPathBounds(data: string): Box {
  // A sign starts a new number even without a blank, so "10-5" is read as 10 and -5.
  const numbers = (data.match(/-?(?:\d+\.?\d*|\.\d+)(?:e[-+]?\d+)?/gi) ?? []).map(Number)
  // Letters are ignored and numbers are paired by position alone. "M0,0 H10" yields 0, 0 and 10;
  // the 10 has no partner, gets NaN and is dropped below.
  const pairs = numbers.flatMap((x, index) => (index % 2 ? [] : [{ x, y: numbers[index + 1] ?? Number.NaN }]))
  const points = pairs.filter(({ x, y }) => Number.isFinite(x) && Number.isFinite(y))
  return boxAround(points) ?? { x: 0, y: 0, width: 0, height: 0 }
}
