import { newLayer, type PhotoLayer, type Rgb, type ShapeKind } from '~/modules/photos/model/photoLayer'
import type { Point } from '~/shared/drawing/vectors/geometry'

/** A shape between two points; a line runs from one to the other. With `isEven` it is as high as wide. */
export function newShape(
  kind: ShapeKind,
  name: string,
  color: Rgb,
  from: Point,
  to: Point,
  isEven: boolean,
): PhotoLayer {
  if (kind === 'line') {
    const [dx, dy] = [to.x - from.x, to.y - from.y]
    const length = Math.max(1, Math.hypot(dx, dy))
    const angle = (Math.atan2(dy, dx) * 180) / Math.PI
    const rotation = isEven ? Math.round(angle / 45) * 45 : angle
    const width = Math.max(2, Math.round(length / 100))
    const turned = (rotation * Math.PI) / 180
    const middle = { x: from.x + (Math.cos(turned) * length) / 2, y: from.y + (Math.sin(turned) * length) / 2 }
    const bounds = { x: middle.x - length / 2, y: middle.y - width / 2, width: length, height: width }
    const shapeData = { kind, fillColor: null, strokeColor: color, strokeWidth: width }
    return newLayer(name, bounds, { type: 'shape', rotation, shapeData })
  }
  const [wide, high] = [Math.abs(to.x - from.x), Math.abs(to.y - from.y)]
  const width = Math.max(1, Math.round(isEven ? Math.max(wide, high) : wide))
  const height = Math.max(1, Math.round(isEven ? Math.max(wide, high) : high))
  const bounds = {
    x: Math.round(to.x < from.x ? from.x - width : from.x),
    y: Math.round(to.y < from.y ? from.y - height : from.y),
    width,
    height,
  }
  return newLayer(name, bounds, {
    type: 'shape',
    shapeData: { kind, fillColor: color, strokeColor: null, strokeWidth: 0 },
  })
}
