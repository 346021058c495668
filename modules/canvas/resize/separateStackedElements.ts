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
  const placed: CanvasElement[] = []
  const waiting = candidates.flatMap(({ id }) => resized.get(id) ?? []).toSorted((a, b) => top(a) - top(b))
  for (const element of waiting) {
    let moved = element
    for (const upper of placed) {
      if (top(moved) >= bottom(upper) || !shareColumn(upper, moved)) continue
      const [above, below] = [old.get(upper.id), old.get(moved.id)]
      const gap = above && below ? top(below) - bottom(above) : usualGap
      const y = roundPlace(bottom(upper) + Math.max(leastGap, Math.round((gap * newSize) / oldSize)))
      moved = { ...moved, y }
    }
    if (moved !== element) resized.set(moved.id, moved)
    placed.push(moved)
  }
}
