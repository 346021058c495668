import type { CaptionData } from './captionData'
import { segmentOf, segmentPhrases, splitKaraoke, type CaptionSegment, type CaptionWord } from './captions'
import { linesOf } from './lines'

/** What is shown at once, as the film has it: with bleeped words masked. */
export type Cue = CaptionSegment & {
  /** The place of its first word among all. */
  first: number
  sizeMultiplier: number
  /** Of each word. */
  scales: number[]
  emoji: string
}

/** "g****." for "glaze." */
export const maskWord = (word: string): string => {
  const first = word.search(/[\p{L}\p{N}]/u)
  return word.slice(0, first + 1) + word.slice(first + 1).replace(/[\p{L}\p{N}]/gu, '*')
}

/** The words as a file of subtitles may have them: bleeped ones masked, and at the time at which the film shows them. */
export const subtitleWords = ({ words, censoredWordIndices, captionOffset }: CaptionData): CaptionWord[] =>
  words.map(({ text, start, end }, index) => ({
    text: censoredWordIndices.includes(index) ? maskWord(text) : text,
    start: Math.max(0, start - captionOffset / 1000),
    end: Math.max(0, end - captionOffset / 1000),
  }))

/** For so long a caption stays after its last word, unless the next one comes. */
const stays = 0.5

export function cuesOf(data: CaptionData): Cue[] {
  const bleeped = new Set(data.censoredWordIndices)
  const overrides = new Map(data.wordOverrides.map((override) => [override.wordIndex, override]))
  const cueOf = (from: number, to: number, sizeMultiplier: number): Cue => {
    const words = data.words
      .slice(from, to)
      .map((word, index) => (bleeped.has(from + index) ? { ...word, text: maskWord(word.text) } : word))
    const own = words.map((_, index) => overrides.get(from + index))
    return {
      ...segmentOf(words, `line-${from}`),
      first: from,
      sizeMultiplier,
      scales: own.map((override) => override?.scale ?? 1),
      emoji: own.map((override) => override?.emoji ?? '').join(''),
    }
  }
  return linesOf(data.words.length, data.splitPointIndices).flatMap(({ from, to }) => {
    if (!data.style.hasPhrases) return cueOf(from, to, 1)
    const large = data.wordOverrides.flatMap(({ wordIndex, scale }) =>
      wordIndex >= from && wordIndex < to ? [{ wordIndex: wordIndex - from, scale }] : [],
    )
    let at = from
    return segmentPhrases(data.words.slice(from, to), large).map(({ words, sizeMultiplier, isBigWord }) => {
      const start = at
      at += words.length
      const cue = cueOf(start, at, sizeMultiplier)
      // The size of the phrase is that of its enlarged word.
      return isBigWord ? { ...cue, scales: [1] } : cue
    })
  })
}

/** Of times in their order, the place of the last that has come; −1 before the first. */
export function lastBegun(starts: { start: number }[], time: number): number {
  let [low, high] = [0, starts.length]
  while (low < high) {
    const middle = (low + high) >> 1
    if (starts[middle]!.start <= time) low = middle + 1
    else high = middle
  }
  return low - 1
}

/** What is read at a moment, and which of its words is being said; −1 for none. */
export type Moment = { cue: Cue; current: number }

export function momentOf(cues: Cue[], playbackTime: number, offset: number): Moment | undefined {
  const time = playbackTime + offset / 1000
  const cue = cues[lastBegun(cues, time)]
  if (!cue || time > cue.end + stays) return undefined
  const { current } = splitKaraoke(cue, playbackTime, offset)
  return { cue, current: current ? cue.words.indexOf(current) : -1 }
}
