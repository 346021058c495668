/*
 * Walks through a flat list of numbers, each kind followed by its coordinates, and gives back the
 * path commands.
 */
import type { PathCommand } from '~/shared/drawing/vectors/paths/pathCommands'

/** A path as the reader hands it over: numbers alone, each step led by its kind. */
export function readPath(data: ArrayLike<number> | null | undefined): PathCommand[] {
  const commands: PathCommand[] = []
  const numbers = Array.from(data ?? [])
  for (let at = 0; at < numbers.length;) {
    const kind = numbers[at]
    // Coordinates lacking at the end count as 0, so [1, 5] gives a line to (5, 0). Null data gives
    // no commands.
    const [a = 0, b = 0, c = 0, d = 0, e = 0, f = 0] = numbers.slice(at + 1, at + 7)
    if (kind === 0 || kind === 1) {
      commands.push({ type: kind === 0 ? 'M' : 'L', x: a, y: b })
      at += 3
    } else if (kind === 2) {
      commands.push({ type: 'C', x1: a, y1: b, x2: c, y2: d, x: e, y: f })
      at += 7
    } else if (kind === 3) {
      commands.push({ type: 'Q', x1: a, y1: b, x: c, y: d })
      at += 5
    } else {
      commands.push({ type: 'Z' })
      at += 1
    }
  }
  return commands
}
