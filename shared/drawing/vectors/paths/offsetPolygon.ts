import type { Point } from '~/shared/drawing/vectors/geometry'

const mitreLimit = 4
const nowhere: Point = { x: 0, y: 0 }
const isNowhere = ({ x, y }: Point) => !x && !y

/** Moves the edges of a closed line outwards, or inwards by a negative distance, where it is drawn clockwise. */
export function offsetPolygon(points: Point[], distance: number): Point[] {
  const count = points.length
  if (count < 2) return points.slice()
  const at = <Item>(items: Item[], index: number) => items[((index % count) + count) % count]
  const normals = points.map(({ x, y }, index) => {
    const next = at(points, index + 1) ?? { x, y }
    const length = Math.hypot(next.x - x, next.y - y)
    return length ? { x: (next.y - y) / length, y: (x - next.x) / length } : nowhere
  })
  /** Edges without a length have no direction: the next one that way decides. */
  const normalFrom = (index: number, step: 1 | -1): Point => {
    for (let tried = 0; tried < count; tried++) {
      const normal = at(normals, index + tried * step)
      if (normal && !isNowhere(normal)) return normal
    }
    return nowhere
  }
  return points.map(({ x, y }, index) => {
    const [incoming, outgoing] = [normalFrom(index - 1, -1), normalFrom(index, 1)]
    const middle = { x: (incoming.x + outgoing.x) / 2, y: (incoming.y + outgoing.y) / 2 }
    const reach = middle.x * outgoing.x + middle.y * outgoing.y
    const scale = distance / reach
    const isSharp = reach <= 0.1 || Math.hypot(middle.x, middle.y) * Math.abs(scale) > mitreLimit * Math.abs(distance)
    const [way, length] = isSharp ? [outgoing, distance] : [middle, scale]
    return { x: x + way.x * length, y: y + way.y * length }
  })
}
