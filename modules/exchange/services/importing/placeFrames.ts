import { type Box, type Point, unionOf } from '~/shared/drawing/vectors/geometry'

type Placed = Box & { page: { id: string } }

/** Between what lay on different pages there. */
const gap = 400

/** Where each frame lies on the one board that all of them share here: what lay on the next page there lies below. */
export function placeFrames(frames: Placed[]): Point[] {
  const moves = new Map<string, number>()
  let end: number | undefined
  for (const id of new Set(frames.map(({ page }) => page.id))) {
    const area = unionOf(frames.filter(({ page }) => page.id === id))
    if (!area) continue
    const move = end === undefined ? 0 : end + gap - area.y
    moves.set(id, move)
    end = area.y + move + area.height
  }
  return frames.map(({ page, x, y }) => ({ x, y: y + (moves.get(page.id) ?? 0) }))
}
