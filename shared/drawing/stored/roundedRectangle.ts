import { parsePathData } from '~/shared/drawing/vectors/paths/pathCommands'

type Point = [x: number, y: number]
type Segment = { from: Point; to: Point; controls: Point[]; radii?: Point }

/** Half a pixel, as programs write paths with rounded numbers. */
const tolerance = 0.5
const isNear = (one: number, other: number) => Math.abs(one - other) <= tolerance

/** The lines and curves of one closed path; undefined for a path of several parts. */
function segmentsOf(data: string): Segment[] | undefined {
  const segments: Segment[] = []
  let at: Point = [0, 0]
  let start: Point = at
  for (const [index, command] of parsePathData(data).entries()) {
    const to: Point = command.type === 'Z' ? start : [command.x, command.y]
    if (command.type === 'M') {
      if (index > 0) return undefined
      start = to
    } else {
      const controls: Point[] = []
      if (command.type === 'C' || command.type === 'Q') controls.push([command.x1, command.y1])
      if (command.type === 'C') controls.push([command.x2, command.y2])
      segments.push({ from: at, to, controls, radii: command.type === 'A' ? [command.rx, command.ry] : undefined })
    }
    at = to
  }
  const isClosed = isNear(at[0], start[0]) && isNear(at[1], start[1])
  return isClosed ? segments : [...segments, { from: at, to: start, controls: [] }]
}

/**
 * The radii of the corners, from the top left one clockwise, if the path is a rectangle of this size with round corners.
 */
export function cornersOfRectangle(data: string, width: number, height: number): number[] | undefined {
  const segments = segmentsOf(data)
  const corners: Point[] = [
    [0, 0],
    [width, 0],
    [width, height],
    [0, height],
  ]
  const radii = [0, 0, 0, 0]
  let length = 0
  for (const { from, to, controls, radii: arc } of segments ?? []) {
    const isCurve = controls.length > 0 || arc !== undefined
    const side = [0, 1].find((axis) => isNear(from[axis] ?? 0, to[axis] ?? 0) && isOnEdge(from, axis, width, height))
    if (!isCurve && side === undefined) return undefined
    length += Math.abs(to[0] - from[0]) + Math.abs(to[1] - from[1])
    if (!isCurve) continue
    const corner = corners.findIndex(([x, y]) => {
      return (isNear(from[0], x) && isNear(to[1], y)) || (isNear(from[1], y) && isNear(to[0], x))
    })
    const place = corners[corner]
    if (!place) return undefined
    const [across, down] = [Math.abs(to[0] - from[0]), Math.abs(to[1] - from[1])]
    const isRound = isNear(across, down) && (!arc || (isNear(arc[0], across) && isNear(arc[1], down)))
    if (!isRound || !controls.every(([x, y]) => isNear(x, place[0]) || isNear(y, place[1]))) return undefined
    radii[corner] = across
  }
  // A round corner is as long, measured along both axes, as the square one that it cuts off.
  return Math.abs(length - 2 * (width + height)) <= 8 * tolerance ? radii : undefined
}

const isOnEdge = (point: Point, axis: number, width: number, height: number) => {
  const value = point[axis] ?? 0
  return isNear(value, 0) || isNear(value, axis === 0 ? width : height)
}
