import { roundPlace } from '~/modules/canvas/commands/moveElements'
import type { CanvasElement } from '~/shared/drawing/page/element'

const [leastShare, leastGap, usualGap] = [0.3, 4, 8]

const top = ({ y = 0 }: CanvasElement) => y
const bottom = ({ y = 0, height = 0 }: CanvasElement) => y + height

/** Whether two stand below each other rather than side by side. */
function shareColumn(one: CanvasElement, other: CanvasElement): boolean {
  const [{ x: a = 0, width: wide = 0 }, { x: b = 0, width: narrow = 0 }] = [one, other]
  return Math.min(a + wide, b + narrow) - Math.max(a, b) > leastShare * Math.min(wide, narrow)
}

/** Parts those of a column that lie on each other after the page got another size, and keeps the gaps that they had. */
export function separateStackedElements(
  resized: Map<string, CanvasElement>,
  before: CanvasElement[],
  oldSize: number,
  newSize: number,
): void {
  const candidates = before.filter(({ parentId, locked }) => !parentId && !locked).toSorted((a, b) => top(a) - top(b))
  if (candidates.length < 2) return
  const old = new Map(candidates.map((element) => [element.id, element]))
  /** By where they end, so that the lowest one in the way is the first to be found. */
  const placed: CanvasElement[] = []
  const waiting = candidates.flatMap(({ id }) => resized.get(id) ?? []).toSorted((a, b) => top(a) - top(b))
  for (const element of waiting) {
    const upper = placed.findLast((one) => bottom(one) <= top(element) || shareColumn(one, element))
    let moved = element
    if (upper && bottom(upper) > top(element)) {
      const [above, below] = [old.get(upper.id), old.get(element.id)]
      const gap = above && below ? top(below) - bottom(above) : usualGap
      const y = roundPlace(bottom(upper) + Math.max(leastGap, Math.round((gap * newSize) / oldSize)))
      moved = { ...element, y }
      resized.set(element.id, moved)
    }
    placed.splice(placed.findLastIndex((one) => bottom(one) <= bottom(moved)) + 1, 0, moved)
  }
}
