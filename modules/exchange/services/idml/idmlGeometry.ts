import { allWithin, childAt } from '~/modules/exchange/services/slides/officePackage'
import { applyMatrix, type Box, identity, type Matrix, type Point } from '~/shared/drawing/vectors/geometry'
import type { PathCommand } from '~/shared/drawing/vectors/paths/pathCommands'

const numbersIn = (text: string | null | undefined): number[] => (text ?? '').trim().split(/\s+/).map(Number)

export function matrixOf(element: Element): Matrix {
  const [a = 1, b = 0, c = 0, d = 1, e = 0, f = 0] = numbersIn(element.getAttribute('ItemTransform') ?? '1 0 0 1 0 0')
  return [a, b, c, d, e, f].every(Number.isFinite) ? { a, b, c, d, e, f } : identity
}

const pointOf = (element: Element, name: string): Point => {
  const [x = 0, y = 0] = numbersIn(element.getAttribute(name) ?? element.getAttribute('Anchor'))
  return { x, y }
}

/** The outline of an item, in its own measure. */
export function pathOf(item: Element): PathCommand[] {
  const geometry = childAt(item, 'Properties', 'PathGeometry')
  return allWithin(geometry, 'GeometryPathType').flatMap((path) => {
    const points = allWithin(path, 'PathPointType').map((point) => ({
      at: pointOf(point, 'Anchor'),
      before: pointOf(point, 'LeftDirection'),
      after: pointOf(point, 'RightDirection'),
    }))
    const [first] = points
    if (!first) return []
    const isOpen = path.getAttribute('PathOpen') === 'true'
    const commands: PathCommand[] = [{ type: 'M', ...first.at }]
    const isSame = (one: Point, other: Point) => Math.abs(one.x - other.x) + Math.abs(one.y - other.y) < 1e-6
    for (const [index, from] of points.entries()) {
      const to: typeof first | undefined = points[index + 1] ?? (isOpen ? undefined : first)
      if (!to) break
      const isStraight = isSame(from.after, from.at) && isSame(to.before, to.at)
      if (!isStraight)
        commands.push({
          type: 'C',
          x1: from.after.x,
          y1: from.after.y,
          x2: to.before.x,
          y2: to.before.y,
          ...to.at,
        })
      // The way back to the start is drawn by closing the path.
      else if (to !== first) commands.push({ type: 'L', ...to.at })
    }
    return isOpen ? commands : [...commands, { type: 'Z' as const }]
  })
}

const round = (value: number) => Math.round(value * 100) / 100

/** How large a box of an item is on the page, and how far it is turned. */
export function placeOf(box: Box, matrix: Matrix) {
  const { a, b, c, d } = matrix
  const [scaleX, scaleY] = [Math.hypot(a, b), Math.hypot(c, d)]
  const middle = applyMatrix(matrix, { x: box.x + box.width / 2, y: box.y + box.height / 2 })
  const [width, height] = [Math.max(0.1, box.width * scaleX), Math.max(0.1, box.height * scaleY)]
  const isMirrored = a * d - b * c < 0
  const angle = (Math.atan2(b, a) * 180) / Math.PI
  // What is mirrored from side to side is not turned over as well.
  const rotation = round(isMirrored && Math.abs(angle) > 90 ? angle - Math.sign(angle) * 180 : angle)
  return {
    scaleX,
    scaleY,
    isMirrored,
    place: {
      x: round(middle.x - width / 2),
      y: round(middle.y - height / 2),
      width: round(width),
      height: round(height),
      ...(Math.abs(rotation) > 0.05 && { rotation }),
    },
  }
}

/** Whether an item is only moved, turned and scaled evenly to its sides. */
export const isUpright = ({ a, b, c, d }: Matrix): boolean =>
  Math.abs(a * c + b * d) < 0.001 * (Math.hypot(a, b) + 1e-9)

/** From "top left bottom right". */
export function boundsOf(text: string | null): Box | undefined {
  const [top = NaN, left = NaN, bottom = NaN, right = NaN] = numbersIn(text)
  const box = { x: left, y: top, width: right - left, height: bottom - top }
  return box.width > 0 && box.height > 0 ? box : undefined
}
