import { strokeOfPath } from '~/modules/photos/compositor/layerPaintBounds'
import { cornersOfShape } from '~/modules/photos/compositor/outlineOf'
import type { PathCommand, PathData, PhotoLayer } from '~/modules/photos/model/photoLayer'
import { middleOf } from '~/modules/photos/model/turned'
import { type Box, identity, type Matrix } from '~/shared/drawing/vectors/geometry'
import { drawnBounds } from '~/shared/drawing/vectors/paths/pathBoxes'
import { scalePathCommand, transformPath } from '~/shared/drawing/vectors/paths/pathCommands'

/** How far the handles of a quarter of a circle reach. */
const quarter = 0.5522847498

/** A rectangle from (0, 0) on. One radius stands for all corners; others begin at the top left one, clockwise. */
export function rectPathCommands(width: number, height: number, radii: number | number[] = 0): PathCommand[] {
  const most = Math.min(width / 2, height / 2)
  const given = typeof radii === 'number' ? [radii, radii, radii, radii] : radii
  const [a = 0, b = 0, c = 0, d = 0] = given.map((radius) => Math.max(0, Math.min(radius, most)))
  /** From one side to the next around a corner that lies there. */
  const corner = (radius: number, x: number, y: number, fromX: number, fromY: number): PathCommand[] => {
    const [toX, toY] = [-fromY, fromX]
    const rest = radius * (1 - quarter)
    const end = { x: x + toX * radius, y: y + toY * radius }
    if (radius === 0) return [{ type: 'L', ...end }]
    const [x1, y1, x2, y2] = [x - fromX * rest, y - fromY * rest, x + toX * rest, y + toY * rest]
    return [
      { type: 'L', x: x - fromX * radius, y: y - fromY * radius },
      { type: 'C', x1, y1, x2, y2, ...end },
    ]
  }
  return [
    { type: 'M', x: a, y: 0 },
    ...corner(b, width, 0, 1, 0),
    ...corner(c, width, height, 0, 1),
    ...corner(d, 0, height, -1, 0),
    // The last straight line runs back to the start by itself.
    ...(a > 0 ? corner(a, 0, 0, 0, -1) : []),
    { type: 'Z' },
  ]
}

function ellipsePath(width: number, height: number): PathCommand[] {
  const [rx, ry] = [width / 2, height / 2]
  const [kx, ky] = [rx * quarter, ry * quarter]
  return [
    { type: 'M', x: width, y: ry },
    { type: 'C', x1: width, y1: ry + ky, x2: rx + kx, y2: height, x: rx, y: height },
    { type: 'C', x1: rx - kx, y1: height, x2: 0, y2: ry + ky, x: 0, y: ry },
    { type: 'C', x1: 0, y1: ry - ky, x2: rx - kx, y2: 0, x: rx, y: 0 },
    { type: 'C', x1: rx + kx, y1: 0, x2: width, y2: ry - ky, x: width, y: ry },
    { type: 'Z' },
  ]
}

/** A path, kept for a source of that size, where it lies in a box. */
export const scalePathToBounds = (
  commands: PathCommand[],
  { x, y, width, height }: Box,
  sourceWidth: number,
  sourceHeight: number,
): PathCommand[] => {
  const [across, down] = [width / Math.max(1, sourceWidth), height / Math.max(1, sourceHeight)]
  return commands.map((command) => scalePathCommand(command, across, down, x, y))
}

/** A path counted from the corner of the box around its lines, whose sides have at least that length. */
export function shiftPathToOrigin(commands: PathCommand[], least = 0): { commands: PathCommand[]; bounds: Box } {
  const found = drawnBounds(commands)
  if (!found) return { commands: [], bounds: { x: 0, y: 0, width: 0, height: 0 } }
  const { x, y, width, height } = found
  return {
    commands: commands.map((command) => scalePathCommand(command, 1, 1, -x, -y)),
    bounds: { x, y, width: Math.max(width, least), height: Math.max(height, least) },
  }
}

/** What a path layer needs, for lines in pixels of the photo. */
export function placedPath(
  drawn: PathCommand[],
  look: Omit<PathData, 'commands' | 'sourceWidth' | 'sourceHeight'>,
): { pathData: PathData; bounds: Box } {
  const { commands, bounds } = shiftPathToOrigin(drawn, 1)
  return { bounds, pathData: { ...look, commands, sourceWidth: bounds.width, sourceHeight: bounds.height } }
}

function turnAbout({ x, y }: { x: number; y: number }, degrees: number): Matrix {
  const angle = (degrees * Math.PI) / 180
  const [a, b] = [Math.cos(angle), Math.sin(angle)]
  return { a, b, c: -b, d: a, e: x - a * x + b * y, f: y - b * x - a * y }
}

/** The outline of a shape or a path, where it lies in the photo; nothing for layers that have none. */
export function outlineCommands(layer: PhotoLayer): PathCommand[] {
  const { bounds, rotation = 0, shapeData, pathData, cornerRadius, warpCorners } = layer
  if (warpCorners || (!shapeData && !pathData)) return []
  const { x, y, width, height } = bounds
  const own = (): PathCommand[] => {
    if (pathData) return scalePathToBounds(pathData.commands, bounds, pathData.sourceWidth, pathData.sourceHeight)
    const kind = shapeData?.kind ?? 'rectangle'
    if (kind === 'line')
      return [
        { type: 'M', x, y: y + height / 2 },
        { type: 'L', x: x + width, y: y + height / 2 },
      ]
    if (kind === 'polygon' || kind === 'star') {
      const corners = cornersOfShape(bounds, kind, shapeData?.corners)
      return [
        ...corners.map((corner, at) => ({ type: at ? ('L' as const) : ('M' as const), ...corner })),
        { type: 'Z' },
      ]
    }
    const drawn = kind === 'ellipse' ? ellipsePath(width, height) : rectPathCommands(width, height, cornerRadius)
    return transformPath(drawn, { ...identity, e: x, f: y })
  }
  return rotation ? transformPath(own(), turnAbout(middleOf(bounds), rotation)) : own()
}

/** A layer with other lines, in pixels of the photo, in the look that it has. A shape becomes a path. */
export function withOutline(layer: PhotoLayer, commands: PathCommand[], fillRule: PathData['fillRule']): PhotoLayer {
  const { shapeData, pathData, cornerRadius: _, rotation: __, ...kept } = layer
  const { fillColor, strokeColor } = pathData ?? shapeData ?? { fillColor: null, strokeColor: null }
  const strokeWidth = shapeData?.strokeWidth ?? strokeOfPath(layer)
  return {
    ...kept,
    type: 'path',
    ...placedPath(commands, { ...pathData, fillColor, strokeColor, strokeWidth, fillRule }),
  }
}
