import { lastBegun } from '~/modules/create/shortVideos/captions/cues'
import { linesOf } from '~/modules/create/shortVideos/captions/lines'

/** Where the middle of a word's chip is, in pixels of the strip. */
export type StripMarker = { start: number; centerX: number }
export type StripChip = { index: number; left: number; width: number }
type Strip = { chips: StripChip[]; markers: StripMarker[]; breaks: number[]; length: number }

/** In pixels, where there are no words. */
const pixelsPerSecond = 60
const between = { words: 6, lines: 24 }

/** All words in one row, with a line between the captions. */
export function layOutStrip(
  words: { text: string; start: number }[],
  splits: number[],
  widthOf: (text: string) => number,
): Strip {
  const begins = new Set(linesOf(words.length, splits).map(({ from }) => from))
  const breaks: number[] = []
  let left = 0
  const chips = words.map(({ text }, index) => {
    if (index > 0 && begins.has(index)) {
      breaks.push(left - between.words + between.lines / 2)
      left += between.lines - between.words
    }
    const chip = { index, left, width: widthOf(text) }
    left += chip.width + between.words
    return chip
  })
  const markers = words.map(({ start }, index) => ({ start, centerX: chips[index]!.left + chips[index]!.width / 2 }))
  return { chips, markers, breaks, length: left }
}

/** Which place of the strip belongs to a moment. */
export function timeToStripX(time: number, markers: StripMarker[]): number {
  const [first, last] = [markers[0], markers.at(-1)]
  if (!first || !last) return time * pixelsPerSecond
  if (time < first.start) return first.start <= 0 ? first.centerX : first.centerX * Math.max(0, time / first.start)
  if (time >= last.start) return last.centerX
  const at = lastBegun(markers, time)
  const [from, to] = [markers[at]!, markers[at + 1]!]
  if (to.start === from.start) return from.centerX
  return from.centerX + ((time - from.start) / (to.start - from.start)) * (to.centerX - from.centerX)
}

/** Which moment belongs to a place of the strip. */
export function stripXToTime(x: number, markers: StripMarker[]): number {
  const [first, last] = [markers[0], markers.at(-1)]
  if (!first || !last) return Math.max(0, x / pixelsPerSecond)
  if (x <= first.centerX) return first.centerX > 0 ? first.start * Math.max(0, x / first.centerX) : first.start
  if (x >= last.centerX) return last.start
  const at = markers.findLastIndex(({ centerX }) => centerX <= x)
  const [from, to] = [markers[at]!, markers[at + 1]!]
  return from.start + ((x - from.centerX) / (to.centerX - from.centerX)) * (to.start - from.start)
}
