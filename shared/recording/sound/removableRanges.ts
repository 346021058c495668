import { isWordIn, languageSpoken } from '~/packages/core/speech/soundAlike'

export type TranscriptWord = { type?: string; text: string; start?: number; end?: number }
/** In ms. */
export type Range = { start: number; end: number }
export type RemovableRange = Range & { kind: 'pause' | 'filler'; text?: string }

/** What stays beside speech, so that no word sounds cut off. */
export const besideSpeech = 120
export const shortestPause = 700
const shortestRange = 100

/** What people say while they think. "Er" is missing: in Norwegian it means "is". */
const fillers = /^(u+h+m*|u+m+|e+rm+|[aä]+h+m*|h+m+|e+u*h+m*|e+m+|[øæö]+h+m*|[øæ]+m*)$/i

export function isFiller(word: string, language = 'en'): boolean {
  const letters = word.normalize('NFC').replace(/[^\p{L}\p{M}]/gu, '')
  return fillers.test(letters) && !isWordIn(language, letters)
}

/** Where nobody speaks, or says nothing. */
export function findRemovableRanges(
  words: TranscriptWord[],
  total: number,
  longestGap = shortestPause,
  removesFillers = true,
): RemovableRange[] {
  const spoken = words
    .flatMap(({ type = 'word', text, start, end }) =>
      type === 'word' && text.trim() !== '' && start !== undefined && end !== undefined
        ? [{ text: text.trim(), start: start * 1000, end: end * 1000 }]
        : [],
    )
    .toSorted((first, second) => first.start - second.start)
  const [first, last] = [spoken[0], spoken.at(-1)]
  if (!first || !last) return []
  const found: RemovableRange[] = []
  const pause = (start: number, end: number) => found.push({ kind: 'pause', start, end })
  if (first.start > longestGap) pause(0, first.start - besideSpeech)
  spoken.forEach((word, index) => {
    const next = spoken[index + 1]
    if (next && next.start - word.end > longestGap) pause(word.end + besideSpeech, next.start - besideSpeech)
  })
  if (total - last.end > longestGap) pause(last.end + besideSpeech, total)
  const language = languageSpoken(spoken.map(({ text }) => text).join(' '))
  if (removesFillers)
    for (const { text, start, end } of spoken)
      if (isFiller(text, language)) found.push({ kind: 'filler', text, start, end })

  const ranges: RemovableRange[] = []
  for (const range of found.toSorted((one, other) => one.start - other.start)) {
    const start = Math.min(total, Math.max(0, range.start))
    const end = Math.min(total, Math.max(0, range.end))
    const before = ranges.at(-1)
    if (end <= start) continue
    if (before && start <= before.end + 1) before.end = Math.max(before.end, end)
    else ranges.push({ ...range, start, end })
  }
  return ranges.filter(({ start, end }) => end - start >= shortestRange)
}
