import { endsSentence } from '~/packages/core/languages/sentences'
import { joinWords, lineLength, spokenWords } from '~/packages/core/languages/spokenWords'
import type { TranscriptWord } from './removableRanges'

/** In ms. */
export type TimedCaption = { text: string; startMs: number; endMs: number }

/** Longer ones nobody goes on reading. */
export const maxCaptionMs = 5000
/** What fits on one line. */
export const maxCaptionLetters = 42
const perSyllable = 180
const afterSentence = 350
const afterClause = 150

const isClause = (text: string) => /[,;:،؛、，]\s?$/.test(text)
const joined = (words: string[]) => words.join('').trimEnd()

/** Captions of what was said, at the times at which it was. */
export function groupWordsIntoCaptions(words: TranscriptWord[]): TimedCaption[] {
  const spoken = words.filter(({ type = 'word', text }) => type === 'word' && text.trim() !== '')
  const captions: TimedCaption[] = []
  let group: TranscriptWord[] = []
  spoken.forEach((word, index) => {
    group.push(word)
    const said = word.text.trim()
    const isEnd =
      endsSentence(said) || (isClause(said) && group.length >= 3) || group.length >= 8 || index === spoken.length - 1
    if (!isEnd) return
    const startMs = (group.find(({ start }) => start !== undefined)?.start ?? 0) * 1000
    const endMs = word.end === undefined ? startMs + 2000 : word.end * 1000
    const text = joinWords(group.map((one) => one.text.trim()))
    captions.push({ text, startMs: Math.round(startMs), endMs: Math.round(endMs) })
    group = []
  })
  return captions
}

export function splitCaptionPhrases(script: string, mostWords: number): string[] {
  const words = spokenWords(script)
  if (words.length <= mostWords) return [script]
  const phrases: string[] = []
  let phrase: string[] = []
  words.forEach((word, index) => {
    phrase.push(word)
    const isEnd = index === words.length - 1 || phrase.length >= mostWords || (isClause(word) && phrase.length >= 3)
    if (!isEnd) return
    phrases.push(joined(phrase))
    phrase = []
  })
  return phrases
}

/** Groups of vowels, which is near enough in English and Norwegian, and the signs of Chinese and Japanese. */
export const countSyllables = (phrase: string): number =>
  spokenWords(phrase).reduce(
    (sum, word) =>
      sum +
      Math.max(1, word.match(/[aeiouyæøåäöü]+|[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}]/giu)?.length ?? 0),
    0,
  )

/** How long it takes to say it, in ms. */
export const speakingTime = (phrase: string): number =>
  countSyllables(phrase) * perSyllable +
  (endsSentence(phrase.trim()) ? afterSentence : /[,;:、，]/.test(phrase) ? afterClause : 0)

/** Spreads phrases over a length, each for as long as it takes to say it. */
export function estimatePhraseTimings(phrases: string[], total: number): TimedCaption[] {
  const estimates = phrases.map(speakingTime)
  const sum = estimates.reduce((all, one) => all + one, 0)
  const scale = sum === 0 ? 1 : total / sum
  let start = 0
  return phrases.map((text, index) => {
    const isLast = index === phrases.length - 1
    const end = isLast ? total : start + Math.min(maxCaptionMs, (estimates[index] ?? 0) * scale)
    const caption = { text, startMs: Math.round(start), endMs: Math.round(end) }
    start = end
    return caption
  })
}

type Piece = { text: string; wordCount: number; totalWords: number }

export function splitWordsEvenly(text: string, length: number, longest: number): Piece[] {
  const words = spokenWords(text)
  const totalWords = words.length
  if (totalWords <= 1) return [{ text, wordCount: totalWords, totalWords }]
  const count = Math.ceil(length / longest)
  const size = Math.max(1, Math.ceil(totalWords / count))
  const pieces: Piece[] = []
  for (let at = 0; at < totalWords;) {
    const end = pieces.length < count - 1 ? Math.min(totalWords, at + size) : totalWords
    const part = words.slice(at, end)
    pieces.push({ text: joined(part), wordCount: part.length, totalWords })
    at = end
  }
  return pieces
}

export function splitLongCaptions(captions: TimedCaption[], longest = maxCaptionMs): TimedCaption[] {
  return captions.flatMap((caption) => {
    const length = caption.endMs - caption.startMs
    if (length <= longest) return [caption]
    return inPieces(caption, splitWordsEvenly(caption.text, length, longest))
  })
}

/** The pieces share the time of the whole by their words. */
function inPieces({ startMs, endMs }: TimedCaption, pieces: Piece[]): TimedCaption[] {
  let start = startMs
  return pieces.map(({ text, wordCount, totalWords }, index) => {
    const isLast = index === pieces.length - 1
    const end = isLast ? endMs : start + (wordCount / Math.max(1, totalWords)) * (endMs - startMs)
    const piece = { text, startMs: Math.round(start), endMs: Math.round(end) }
    start = end
    return piece
  })
}

/** Captions that fit on one line of the film. */
export function splitWideCaptions(captions: TimedCaption[], most = maxCaptionLetters): TimedCaption[] {
  return captions.flatMap((caption) => {
    const length = lineLength(caption.text)
    if (length <= most) return [caption]
    const lines: string[][] = [[]]
    const lengthOf = (line: string[]) => lineLength(joined(line))
    // Lines of one length are read more easily than a full one and a rest.
    const even = Math.min(most, Math.ceil(length / Math.ceil(length / most)) + 4)
    for (const word of spokenWords(caption.text)) {
      const line = lines.at(-1)!
      if (line.length > 0 && lengthOf([...line, word]) > even) lines.push([word])
      else line.push(word)
    }
    const totalWords = spokenWords(caption.text).length
    return inPieces(
      caption,
      lines.map((line) => ({ text: joined(line), wordCount: line.length, totalWords })),
    )
  })
}
