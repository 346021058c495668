import type { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import { seededRandom } from '~/packages/core/seededRandom'
import { drawLines } from './continueLines'
import { fillEvenly } from './fillEvenly'
import { depthsOf, halved, type Level, levelOf } from './fillLevels'
import { PatchMatching } from './PatchMatching'

/** So far in, in pixels, a hole may reach in the picture with which filling begins. Each try begins with another one. */
const firstDepths = [12, 6, 20]
/** Lines are drawn on in holes of at most so many pixels. */
const mostLined = 10_000

/** How often a hole of so many pixels is painted, and how far away better patches are looked for. */
function effortFor(count: number, side: number): { rounds: number; passes: number; farthest: number } {
  if (count > 200_000) return { rounds: 1, passes: 1, farthest: 2 }
  if (count > 50_000) return { rounds: 2, passes: 2, farthest: 16 }
  return { rounds: count > mostLined ? 5 : 10, passes: 2, farthest: side }
}

/** From the picture itself to the one in which the hole is small. */
function levelsOf(first: Level, firstDepth: number): Level[] {
  const levels = [first]
  for (let level = first; Math.min(level.width, level.height) > 24;) {
    if (depthsOf(level).every((depth) => depth <= 3 * firstDepth)) break
    level = halved(level)
    levels.push(level)
  }
  return levels.toReversed()
}

/**
 * Puts what lies around a region in its place, with its lines, its light and its grain. Each seed gives another result.
 * Answers whether anything was there to fill it from.
 */
export function fillFromAround(
  image: PixelBuffer,
  mask: Uint8Array,
  seed = 1,
  tell: (share: number) => void = () => undefined,
): boolean {
  if (seed === 1 && fillEvenly(image, mask)) return true
  const { width, height, data } = image
  const random = seededRandom(seed)
  const levels = levelsOf(levelOf(width, height, data, mask), firstDepths[(seed - 1) % firstDepths.length] ?? 12)
  let coarse: PatchMatching | undefined
  let done = 0
  for (const level of levels) {
    const isLast = level === levels.at(-1)
    const matching = new PatchMatching(level, random)
    if (!matching.hasSources) {
      if (isLast) return false
      continue
    }
    const { places, depths } = matching
    const effort = effortFor(places.length, Math.max(level.width, level.height))
    matching.begin(coarse)
    if (coarse) matching.paint(1)
    if (places.length <= mostLined) drawLines(level, places, depths, !coarse)
    for (let round = 1; round <= effort.rounds; round++) {
      matching.search(coarse || round > 1 ? effort.passes : 6, effort.farthest)
      matching.paint(isLast && round === effort.rounds ? 0.05 : 1)
      tell((done + round / effort.rounds) / levels.length)
    }
    done++
    coarse = matching
  }
  return true
}
