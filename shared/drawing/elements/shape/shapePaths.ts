import type { Corners } from '~/shared/drawing/paint/corners'
import {
  buildArrowPath,
  buildDecorativeShapePath,
  buildDiamondPath,
  buildPolygonPath,
  buildStarPath,
} from './builtPaths'

/** A shape that nobody has painted yet. */
export const shapeColor = '#31558c'

const closed = (points: [number, number][]) => `M${points.map(([x, y]) => `${x},${y}`).join('L')}Z`

export function rectanglePath(width: number, height: number, corners: Corners): string {
  const most = Math.min(width, height) / 2
  const [topLeft, topRight, bottomRight, bottomLeft] = corners.map((radius) => Math.max(0, Math.min(radius, most)))
  const corner = (radius = 0, x = 0, y = 0) => (radius ? `A${radius},${radius},0,0,1,${x},${y}` : '')
  const [a = 0, b = 0, c = 0, d = 0] = [topLeft, topRight, bottomRight, bottomLeft]
  return (
    `M${a},0H${width - b}${corner(b, width, b)}V${height - c}${corner(c, width - c, height)}` +
    `H${d}${corner(d, 0, height - d)}V${a}${corner(a, a, 0)}Z`
  )
}

export function ellipsePath(width: number, height: number): string {
  const [rx, ry] = [width / 2, height / 2]
  return `M0,${ry}A${rx},${ry},0,1,1,${width},${ry}A${rx},${ry},0,1,1,0,${ry}Z`
}

function onCircle(count: number, width: number, height: number, inner = 1): string {
  const turns = Array.from({ length: count }, (_, index) => {
    const angle = (index / count) * 2 * Math.PI - Math.PI / 2
    return { x: Math.cos(angle) * (index % 2 ? inner : 1), y: Math.sin(angle) * (index % 2 ? inner : 1) }
  })
  const [left, top] = [Math.min(...turns.map(({ x }) => x)), Math.min(...turns.map(({ y }) => y))]
  const [spanX, spanY] = [Math.max(...turns.map(({ x }) => x)) - left, Math.max(...turns.map(({ y }) => y)) - top]
  const place = (value: number, start: number, span: number, size: number) =>
    Number((((value - start) / span) * size).toFixed(3))
  return closed(turns.map(({ x, y }) => [place(x, left, spanX, width), place(y, top, spanY, height)]))
}

const heart = (width: number, height: number) => {
  const at = (x: number, y: number) => `${Number((x * width).toFixed(3))},${Number((y * height).toFixed(3))}`
  return (
    `M${at(0.5, 1)}C${at(0.2, 0.78)},${at(0, 0.58)},${at(0, 0.3)}C${at(0, 0.12)},${at(0.12, 0)},${at(0.27, 0)}` +
    `C${at(0.37, 0)},${at(0.46, 0.06)},${at(0.5, 0.15)}C${at(0.54, 0.06)},${at(0.63, 0)},${at(0.73, 0)}` +
    `C${at(0.88, 0)},${at(1, 0.12)},${at(1, 0.3)}C${at(1, 0.58)},${at(0.8, 0.78)},${at(0.5, 1)}Z`
  )
}

const named: Record<string, (width: number, height: number, corners: Corners) => string> = {
  rectangle: rectanglePath,
  'rounded-rect': (width, height, corners) =>
    rectanglePath(width, height, corners.some((radius) => radius > 0) ? corners : [16, 16, 16, 16]),
  circle: ellipsePath,
  ellipse: ellipsePath,
  triangle: (width, height) =>
    closed([
      [width / 2, 0],
      [width, height],
      [0, height],
    ]),
  diamond: buildDiamondPath,
  pentagon: (width, height) => onCircle(5, width, height),
  hexagon: (width, height) =>
    closed([
      [width / 4, 0],
      [(width * 3) / 4, 0],
      [width, height / 2],
      [(width * 3) / 4, height],
      [width / 4, height],
      [0, height / 2],
    ]),
  star: (width, height) => onCircle(10, width, height, 0.42),
  heart,
  heptagon: (width, height) => buildPolygonPath(width, height, 7),
  'four-point-star': (width, height) => buildStarPath(width, height, 4),
  burst: (width, height) => buildStarPath(width, height, 12, 0.75),
  'arrow-right': (width, height) => buildArrowPath(width, height, 'right'),
  'arrow-left': (width, height) => buildArrowPath(width, height, 'left'),
  'arrow-up': (width, height) => buildArrowPath(width, height, 'up'),
  'arrow-down': (width, height) => buildArrowPath(width, height, 'down'),
  ...Object.fromEntries(
    ['blob', 'mountain', 'wave', 'arch', 'cross'].map((kind) => [
      kind,
      (width: number, height: number) => buildDecorativeShapePath(width, height, kind),
    ]),
  ),
}

/** The outline of a named shape that fills a box; a rectangle for a name not known. */
export function shapePath(
  shape: string | undefined,
  width: number,
  height: number,
  corners: Corners = [0, 0, 0, 0],
): string {
  return (named[shape ?? 'rectangle'] ?? rectanglePath)(width, height, corners)
}
