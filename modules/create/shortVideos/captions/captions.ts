import { hashKey } from '@tanstack/react-query'
import { joinWords } from '~/packages/core/languages/spokenWords'

/** A word as it was said, in seconds from the start of the film. */
export type CaptionWord = { text: string; start: number; end: number }

/** What is read at once. */
export type CaptionSegment = { id: string; words: CaptionWord[]; text: string; start: number; end: number }
type PhraseSegment = CaptionSegment & {
  /** Of the letters' usual size. */
  sizeMultiplier: number
  isBigWord: boolean
}

/** What is different about one word, by its place in the list. */
export type WordOverride = { wordIndex: number; scale?: number; emoji?: string }

/** A part of the picture that nobody can make out, in parts of its width and height, for a while. */
export type BlurRegion = {
  id: string
  x: number
  y: number
  width: number
  height: number
  startTime: number
  endTime: number
}

/** The picture comes closer for a while, in seconds. */
export type ZoomKeyframe = { startTime: number; endTime: number; scale: number }

/** Whichever lists decide about the captions of a film. */
export type CaptionLists = {
  words: CaptionWord[]
  wordOverrides: WordOverride[]
  censoredWordIndices: number[]
  /** With which words a line begins. */
  splitPointIndices: number[]
  zoomKeyframes: ZoomKeyframe[]
  blurRegions: BlurRegion[]
}

type KaraokeSplit = { spoken: CaptionWord[]; current: CaptionWord | null; remaining: CaptionWord[] }

type WordScore = {
  word: CaptionWord
  index: number
  /** From 0 to 1. */
  importance: number
  duration: number
  gapBefore: number
  isLong: boolean
  isSlowSpoken: boolean
  isCapitalized: boolean
  hasEmphasis: boolean
  hasScaleOverride: boolean
  scaleValue: number
}

/** In seconds: longer pauses end a caption. */
const pause = { segment: 0.5, phrase: 0.35, file: 0.35 }
const wordsOfPhrase = 4
/** For so long a word stays marked after its end. */
const linger = 0.25

/** The words in groups, each until the next one may not join it. */
function grouped(words: CaptionWord[], longestPause: number, most: number): CaptionWord[][] {
  const groups: CaptionWord[][] = []
  for (const word of words) {
    const group = groups.at(-1)
    const before = group?.at(-1)
    if (!group || !before || word.start - before.end > longestPause || group.length >= most) groups.push([word])
    else group.push(word)
  }
  return groups
}

export const segmentOf = (words: CaptionWord[], id: string): CaptionSegment => ({
  id,
  words,
  text: joinWords(words.map(({ text }) => text)),
  start: words[0]?.start ?? 0,
  end: words.at(-1)?.end ?? 0,
})

export const segmentWords = (words: CaptionWord[], most = 3): CaptionSegment[] =>
  grouped(words, pause.segment, most).map((group, index) => segmentOf(group, `seg-${index}`))

/** Which words of a caption were said at a moment, which one is being said, and which come. `offset` is in ms. */
export function splitKaraoke({ words }: Pick<CaptionSegment, 'words'>, playbackTime: number, offset = 0): KaraokeSplit {
  const time = playbackTime + offset / 1000
  const current = words.findLast(({ start, end }) => start <= time && time <= end)
  const others = words.filter((word) => word !== current)
  const spoken = others.filter(({ end }) => end < time)
  const remaining = others.filter(({ end }) => end >= time)
  const last = spoken.at(-1)
  if (current || !last) return { spoken, current: current ?? null, remaining }
  const stays = { spoken: spoken.slice(0, -1), current: last, remaining }
  const [next] = remaining
  const gap = next && next.start - last.end
  if (next && gap !== undefined && gap <= linger) {
    const isNext = (time - last.end) / gap > 0.6
    return isNext ? { spoken, current: next, remaining: remaining.slice(1) } : stays
  }
  return time <= last.end + linger ? stays : { spoken, current: null, remaining }
}

/** What carries little meaning, in English and Norwegian. */
const stopWords = new Set(
  `a about after all also am an and are as at be been but by can did do does for from get got had has have he her him his how i if in
  into is it its just like me my no not of oh ok on or our out she so some than that the their them then there they this to too uh um
  up us was we well were what when which who will with would you your
  av da de den der det du eh en er et fra han har hun i ikke jeg men med meg min n nei noe og om opp p s seg sin skal som til ut var
  vi ved vil v`.split(/\s+/),
)

export function scoreWordImportance(words: CaptionWord[], overrides: WordOverride[] = []): WordScore[] {
  const scales = new Map(overrides.map(({ wordIndex, scale = 1 }) => [wordIndex, scale]))
  return words.map((word, index) => {
    const { text, start, end } = word
    const duration = end - start
    const gapBefore = index === 0 ? 0 : start - words[index - 1]!.end
    const isStopWord = stopWords.has(text.toLowerCase().replace(/[^a-z]/g, ''))
    const isLong = text.length > 7
    const isCapitalized = /^[A-Z]/.test(text) && text.length > 2
    const hasEmphasis = /[!?]|[A-Z]{2}/.test(text)
    const scale = scales.get(index) ?? 1
    const hasScaleOverride = scale > 1
    let importance = 0.5
    importance += duration > 0.6 ? 0.3 : duration > 0.4 ? 0.15 : duration < 0.2 ? -0.2 : 0
    importance += (isLong ? 0.2 : 0) + (isCapitalized ? 0.15 : 0) + (hasEmphasis ? 0.25 : 0) - (isStopWord ? 0.3 : 0)
    importance += gapBefore > 0.4 ? 0.3 : gapBefore > 0.25 ? 0.15 : 0
    return {
      word,
      index,
      importance: hasScaleOverride ? 1 : Math.min(1, Math.max(0, importance)),
      duration,
      gapBefore,
      isLong,
      isSlowSpoken: duration > 0.5,
      isCapitalized,
      hasEmphasis,
      hasScaleOverride,
      scaleValue: hasScaleOverride ? scale : 1,
    }
  })
}

function sizeOfPhrase(scores: WordScore[]): Pick<PhraseSegment, 'sizeMultiplier' | 'isBigWord'> {
  const [first] = scores
  const chosen = scores.find(({ hasScaleOverride }) => hasScaleOverride)
  if (chosen) return { sizeMultiplier: chosen.scaleValue, isBigWord: true }
  if (scores.length === 1 && first) {
    const isBigWord = first.importance > 0.75 || (first.isLong && first.isSlowSpoken)
    return { sizeMultiplier: isBigWord ? 1.5 : 1.25, isBigWord }
  }
  return { sizeMultiplier: scores.length === 2 ? 1.25 : scores.length === 3 ? 1 : 0.85, isBigWord: false }
}

/** Short phrases, the larger the fewer words they have. An enlarged word stands alone. */
export function segmentPhrases(words: CaptionWord[], overrides: WordOverride[] = []): PhraseSegment[] {
  const phrases: WordScore[][] = []
  for (const score of scoreWordImportance(words, overrides)) {
    const phrase = phrases.at(-1)
    const before = phrase?.at(-1)
    const joins =
      phrase &&
      before &&
      !score.hasScaleOverride &&
      !before.hasScaleOverride &&
      score.gapBefore <= pause.phrase &&
      phrase.length < wordsOfPhrase
    if (joins) phrase.push(score)
    else phrases.push([score])
  }
  return phrases.map((scores, index) => ({
    ...segmentOf(
      scores.map(({ word }) => word),
      `phrase-seg-${index}`,
    ),
    ...sizeOfPhrase(scores),
  }))
}

/** "01:01:01,500" */
function subtitleTime(seconds: number): string {
  const all = Math.round(seconds * 1000)
  const part = (size: number, most: number, digits = 2) => String(Math.floor(all / size) % most).padStart(digits, '0')
  return `${part(3_600_000, 100)}:${part(60_000, 60)}:${part(1000, 60)},${part(1, 1000, 3)}`
}

const subtitle = ({ start, end, text }: Pick<CaptionSegment, 'start' | 'end' | 'text'>, index: number) =>
  `${index + 1}\n${subtitleTime(start)} --> ${subtitleTime(end)}\n${text}\n`

/** The captions as a file of subtitles. */
export const wordsToSrt = (words: CaptionWord[]): string => segmentWords(words, 6).map(subtitle).join('\n')

/** Leaves out what nobody says, such as "[music]" or "(laughs)". */
const cleanCaption = (text: string) =>
  text
    .replace(/\[[^\]]*\]|\([^)]*\)|[♪♫]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()

/** The same for other programs: what is said alone, in longer lines. */
export const wordsToCleanSrt = (words: CaptionWord[]): string =>
  grouped(words, pause.file, 8)
    .map((group) => ({ ...segmentOf(group, ''), text: cleanCaption(joinWords(group.map(({ text }) => text))) }))
    .filter(({ text }) => text !== '')
    .map(subtitle)
    .join('\n')

const lists = [
  'words',
  'wordOverrides',
  'censoredWordIndices',
  'splitPointIndices',
  'zoomKeyframes',
  'blurRegions',
] as const

export const captionDataEqual = (one: CaptionLists, other: CaptionLists): boolean =>
  // The storage gives the fields of a record in another order.
  lists.every((list) => one[list].length === other[list].length) && hashKey([one]) === hashKey([other])
