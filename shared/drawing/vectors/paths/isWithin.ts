import type { Point } from '~/shared/drawing/vectors/geometry'

/** Whether a point lies in the area that a closed line encloses. */
export const isWithin = (loop: Point[], { x, y }: Point): boolean =>
  loop.reduce((inside, point, index) => {
    const before = loop.at(index - 1) ?? point
    const isCrossed = point.y > y !== before.y > y
    const crossing = ((before.x - point.x) * (y - point.y)) / (before.y - point.y) + point.x
    return isCrossed && x < crossing ? !inside : inside
  }, false)
