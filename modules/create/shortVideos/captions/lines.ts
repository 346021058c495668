import type { CaptionWord } from './captions'

/** Enough for a glance, and for one or two rows on a phone held upright. */
const usualLetters = 26
const mostWords = 9
const pause = 0.5

/** With which words the lines begin where nobody has broken them otherwise: after sentences, in pauses, and before they get long. */
export function usualSplits(words: CaptionWord[]): number[] {
  const splits: number[] = []
  let letters = 0
  words.forEach(({ text, start }, index) => {
    const before = words[index - 1]
    const isNew =
      !before || /[.!?…]$/.test(before.text) || start - before.end > pause || letters + text.length > usualLetters
    if (isNew) splits.push(index)
    letters = (isNew ? 0 : letters) + text.length + 1
  })
  return splits
}

/** From one word up to, and without, another. */
type Line = { from: number; to: number }

/** The lines of captions. None is longer than the picture has room for. */
export function linesOf(count: number, splits: number[]): Line[] {
  const starts = [...new Set([0, ...splits])].filter((at) => at < count).toSorted((one, other) => one - other)
  return starts.flatMap((from, index) => {
    const end = starts[index + 1] ?? count
    const lines: Line[] = []
    for (let at = from; at < end; at += mostWords) lines.push({ from: at, to: Math.min(end, at + mostWords) })
    return lines
  })
}
