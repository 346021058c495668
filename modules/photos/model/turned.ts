import type { Box, Point } from '~/shared/drawing/vectors/geometry'
import type { PhotoLayer } from './photoLayer'

export const middleOf = ({ x, y, width, height }: Box): Point => ({ x: x + width / 2, y: y + height / 2 })

export function turn({ x, y }: Point, about: Point, degrees: number): Point {
  const angle = (degrees * Math.PI) / 180
  const [cosine, sine] = [Math.cos(angle), Math.sin(angle)]
  const [dx, dy] = [x - about.x, y - about.y]
  return { x: about.x + dx * cosine - dy * sine, y: about.y + dx * sine + dy * cosine }
}

/**
 * A layer turns about its own middle, so another box in its frame has another middle to turn about. Gives the box that then
 * lies where `to` lies in the frame of `from`.
 */
export function inTurnedFrame(from: Box, to: Box, degrees = 0): Box {
  if (!degrees) return to
  const middle = turn(middleOf(to), middleOf(from), degrees)
  return { ...to, x: middle.x - to.width / 2, y: middle.y - to.height / 2 }
}

/** The corners of a layer's box as they lie in the photo, from the top left one clockwise. */
export function turnedCorners(box: Box, degrees = 0): [number, number][] {
  const { x, y, width, height } = box
  const corners: Point[] = [
    { x, y },
    { x: x + width, y },
    { x: x + width, y: y + height },
    { x, y: y + height },
  ]
  return corners.map((corner) => {
    const at = turn(corner, middleOf(box), degrees)
    return [at.x, at.y]
  })
}

/** Whether a point of the photo lies in a layer's box, however that is turned or distorted. */
export function isWithinLayer({ bounds, rotation = 0, warpCorners }: PhotoLayer, { x, y }: Point): boolean {
  const corners = warpCorners ?? turnedCorners(bounds, rotation)
  const sides = corners.map(([fromX, fromY], at) => {
    const [toX, toY] = corners[(at + 1) % corners.length] ?? [fromX, fromY]
    return (toX - fromX) * (y - fromY) - (toY - fromY) * (x - fromX)
  })
  return sides.every((side) => side >= 0) || sides.every((side) => side <= 0)
}
