/*
 * Turns a layer's shape or drawn path into a canvas Path2D in the coordinates of the photo. A
 * shape is traced straight into the upright box, while a path is stretched from its source size to
 * fill it. Only then is the result turned about the middle of the box, so tracing need not know of
 * rotation.
 */
import type { PhotoLayer, ShapeData } from '~/modules/photos/model/photoLayer'
import type { Box, Point } from '~/shared/drawing/vectors/geometry'
import { commandsToPathString } from '~/shared/drawing/vectors/paths/pathCommands'

/** Corners on the ellipse of a box, from its top. Every other one may lie further in. */
function cornersIn({ x, y, width, height }: Box, count: number, inner = 1): Point[] {
  return Array.from({ length: count }, (_, at) => {
    // A quarter turn is taken off so that the first corner is at the top; y grows downwards, so
    // the rest follow clockwise. Four corners in a 100 by 100 box at 0, 0 give (50, 0), (100, 50),
    // (50, 100), (0, 50).
    const turn = (at / count) * 2 * Math.PI - Math.PI / 2
    const reach = at % 2 ? inner : 1
    return {
      x: x + (width / 2) * (1 + reach * Math.cos(turn)),
      y: y + (height / 2) * (1 + reach * Math.sin(turn)),
    }
  })
}

/**
 * A star needs a tip and a notch for each of its points, so 5 points make 10 corners. Counts below
 * 3 are raised to 3.
 */
export const cornersOfShape = (box: Box, kind: 'polygon' | 'star', count?: number): Point[] =>
  kind === 'star' ? cornersIn(box, 2 * Math.max(3, count ?? 5), 0.45) : cornersIn(box, Math.max(3, count ?? 6))

/** The outline of a shape in a box. */
export function traceShapeOutline(
  box: Box,
  { kind, corners: count }: Pick<ShapeData, 'kind' | 'corners'>,
  cornerRadius?: PhotoLayer['cornerRadius'],
): Path2D {
  const { x, y, width, height } = box
  const path = new Path2D()
  if (kind === 'ellipse') path.ellipse(x + width / 2, y + height / 2, width / 2, height / 2, 0, 0, 2 * Math.PI)
  else if (kind === 'polygon' || kind === 'star') {
    // On an empty path the first lineTo only sets the starting point, so no moveTo is needed.
    for (const corner of cornersOfShape(box, kind, count)) path.lineTo(corner.x, corner.y)
    path.closePath()
  } else if (kind === 'line') {
    path.moveTo(x, y + height / 2)
    path.lineTo(x + width, y + height / 2)
  } else path.roundRect(x, y, width, height, cornerRadius ?? 0)
  return path
}

/** The outline of a shape or a path, where it lies in the photo. */
export function outlineOf({ bounds, rotation = 0, shapeData, pathData, cornerRadius }: PhotoLayer): Path2D {
  const middle = { x: bounds.x + bounds.width / 2, y: bounds.y + bounds.height / 2 }
  // Works from the last step to the first: the middle goes to the origin, the turn in degrees
  // happens there, and the middle goes back.
  const turned = new DOMMatrix().translate(middle.x, middle.y).rotate(rotation).translate(-middle.x, -middle.y)
  const path = new Path2D()
  if (pathData) {
    const { commands, sourceWidth, sourceHeight } = pathData
    // Points are scaled, moved to the box and then turned. A source 200 wide in a box 100 wide is
    // scaled by 0.5; a source side of 0 counts as 1, which avoids a division by zero.
    const stretched = turned
      .translate(bounds.x, bounds.y)
      .scale(bounds.width / Math.max(1, sourceWidth), bounds.height / Math.max(1, sourceHeight))
    path.addPath(new Path2D(commandsToPathString(commands)), stretched)
  } else path.addPath(traceShapeOutline(bounds, shapeData ?? { kind: 'rectangle' }, cornerRadius), turned)
  return path
}
