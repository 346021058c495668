import { endsSentence } from '~/packages/core/languages/sentences'
import { lineLength } from '~/packages/core/languages/spokenWords'
import type { CaptionWord } from './captions'

/** Enough for a glance, and for one or two rows on a phone held upright. */
const usualLetters = 26
const mostWords = 9
const pause = 0.5

/** With which words the lines begin where nobody has broken them otherwise: after sentences and pauses, whose lines are about equally long. */
export function usualSplits(words: CaptionWord[]): number[] {
  const splits: number[] = []
  let from = 0
  words.forEach(({ text, end }, index) => {
    const next = words[index + 1]
    if (next && !endsSentence(text) && next.start - end <= pause) return
    const lengths = words.slice(from, index + 1).map((word) => lineLength(word.text) + 1)
    const total = lengths.reduce((sum, length) => sum + length, 0)
    const line = total / Math.ceil(total / (usualLetters + 1))
    let before = 0
    let count = 0
    lengths.forEach((length, at) => {
      if (before + length / 2 >= count * line) {
        splits.push(from + at)
        count++
      }
      before += length
    })
    from = index + 1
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
