import { endsSentence } from '~/packages/core/languages/sentences'
import { timeAfterCuts, type TimeRange } from '~/modules/create/shortVideos/film/cuts'
import type { CaptionData } from './captionData'
import type { BlurRegion, CaptionLists, CaptionWord, WordOverride } from './captions'
import { linesOf } from './lines'

/** Moves all that counts words to where its word stands now; `undefined` says that the word is gone. */
function moved<Data extends CaptionLists>(
  data: Data,
  words: CaptionWord[],
  to: (index: number) => number | undefined,
): Data {
  const all = (indices: number[]) => indices.flatMap((index) => to(index) ?? [])
  return {
    ...data,
    words,
    censoredWordIndices: all(data.censoredWordIndices),
    splitPointIndices: all(data.splitPointIndices),
    wordOverrides: data.wordOverrides.flatMap((override) => {
      const wordIndex = to(override.wordIndex)
      return wordIndex === undefined ? [] : [{ ...override, wordIndex }]
    }),
  }
}

/** Takes a word away. When a line began with it, the next word begins that line. */
export function removeWord<Data extends CaptionLists>(data: Data, at: number): Data {
  const words = data.words.filter((_, index) => index !== at)
  const next = moved(data, words, (index) => (index === at ? undefined : index > at ? index - 1 : index))
  const beginsLine = data.splitPointIndices.includes(at) && at < words.length && !next.splitPointIndices.includes(at)
  const splitPointIndices = [...next.splitPointIndices, at].toSorted((one, other) => one - other)
  return beginsLine ? { ...next, splitPointIndices } : next
}

const shortest = 0.08
const usual = 0.4

/** When a word is shown that comes after another: in the pause between both, else in a half of the time of one that is not bleeped. */
function roomAfter({ words, censoredWordIndices }: CaptionLists, at: number, total: number) {
  const [before, after] = [words[at], words[at + 1]]
  const from = before?.end ?? 0
  const gap = (after?.start ?? total) - from
  if (gap >= shortest) return { words, start: from, end: from + Math.min(usual, gap) }
  const half = ({ start, end }: CaptionWord) => (start + end) / 2
  const withWord = (index: number, change: Partial<CaptionWord>) =>
    words.map((word, own) => (own === index ? { ...word, ...change } : word))
  // A bleep lasts as long as its word does.
  if (before && !censoredWordIndices.includes(at))
    return { words: withWord(at, { end: half(before) }), start: half(before), end: before.end }
  if (after && !censoredWordIndices.includes(at + 1))
    return { words: withWord(at + 1, { start: half(after) }), start: after.start, end: half(after) }
  return { words, start: from, end: from }
}

/** Puts a word behind another one; −1 is before the first. */
export function addWord(data: CaptionData, after: number, text: string): CaptionData {
  const room = roomAfter(data, after, data.duration || Infinity)
  const words = room.words.toSpliced(after + 1, 0, { text, start: room.start, end: room.end })
  const next = moved(data, words, (index) => (index > after ? index + 1 : index))
  return after === -1 ? { ...next, splitPointIndices: [0, ...next.splitPointIndices.filter((at) => at !== 1)] } : next
}

/** Writes a word otherwise. An empty one is taken away. */
export function correctWord<Data extends CaptionLists>(data: Data, at: number, text: string): Data {
  const written = text.replace(/\s+/g, ' ').trim()
  if (!written) return removeWord(data, at)
  if (written === data.words[at]?.text) return data
  return { ...data, words: data.words.map((word, index) => (index === at ? { ...word, text: written } : word)) }
}

/** Begins a line with a word, or joins it to the line before. */
export function toggleLineBreak<Data extends CaptionLists>(data: Data, at: number): Data {
  if (at === 0) return data
  const begins = linesOf(data.words.length, data.splitPointIndices).map(({ from }) => from)
  const next = begins.includes(at) ? begins.filter((from) => from !== at) : [...begins, at]
  return { ...data, splitPointIndices: next.toSorted((one, other) => one - other) }
}

/** Changes what is different about a word. What is nothing any more goes. */
export function overrideWord<Data extends CaptionLists>(
  data: Data,
  wordIndex: number,
  change: Omit<WordOverride, 'wordIndex'>,
): Data {
  const next = { ...data.wordOverrides.find((one) => one.wordIndex === wordIndex), ...change, wordIndex }
  const others = data.wordOverrides.filter((one) => one.wordIndex !== wordIndex)
  const isDifferent = (next.scale ?? 1) !== 1 || Boolean(next.emoji)
  return { ...data, wordOverrides: isDifferent ? [...others, next] : others }
}

/** From its first word to its last. */
export function sentenceAround(
  { words }: Pick<CaptionLists, 'words'>,
  at: number,
): { startTime: number; endTime: number } {
  const ends = (index: number) => endsSentence(words[index]?.text ?? '')
  let [from, to] = [at, at]
  while (from > 0 && !ends(from - 1)) from--
  while (to < words.length - 1 && !ends(to)) to++
  return { startTime: words[from]?.start ?? 0, endTime: words[to]?.end ?? 0 }
}

const closer = 1.25

/** Lets the picture come closer while a sentence is said, or not any more. */
export function toggleZoom<Data extends CaptionLists>(data: Data, at: number): Data {
  const sentence = sentenceAround(data, at)
  const isOver = ({ startTime, endTime }: { startTime: number; endTime: number }) =>
    startTime < sentence.endTime && endTime > sentence.startTime
  const others = data.zoomKeyframes.filter((one) => !isOver(one))
  const isOn = others.length < data.zoomKeyframes.length
  return { ...data, zoomKeyframes: isOn ? others : [...others, { ...sentence, scale: closer }] }
}

/** What remains of captions once stretches are cut out of their film. */
export function cutCaptions(data: CaptionData, removed: TimeRange[]): CaptionData {
  const newTime = (time: number) => timeAfterCuts(removed, time)
  const span = <Part extends { startTime: number; endTime: number }>(part: Part): Part[] => {
    const [startTime, endTime] = [newTime(part.startTime), newTime(part.endTime)]
    return endTime > startTime ? [{ ...part, startTime, endTime }] : []
  }
  const isGone = ({ start, end }: CaptionWord) => end > start && newTime(end) - newTime(start) < (end - start) / 4
  const places = new Map<number, number>()
  const words = data.words.flatMap((word, index) => {
    // A bleep stays as long as anything of its word is heard.
    const isBleeped = data.censoredWordIndices.includes(index) && newTime(word.end) > newTime(word.start)
    if (isGone(word) && !isBleeped) return []
    places.set(index, places.size)
    return [{ ...word, start: newTime(word.start), end: newTime(word.end) }]
  })
  return {
    ...moved(data, words, (index) => places.get(index)),
    zoomKeyframes: data.zoomKeyframes.flatMap(span),
    blurRegions: data.blurRegions.flatMap((region: BlurRegion) => span(region)),
    duration: newTime(data.duration),
  }
}
