import { sentencesOf } from '~/packages/core/languages/sentences'
import {
  estimatePhraseTimings,
  maxCaptionMs,
  speakingTime,
  splitCaptionPhrases,
  splitLongCaptions,
  splitWideCaptions,
  type TimedCaption,
} from './captions'

export type ScriptSegment = { type: 'text'; value: string } | { type: 'break'; seconds: number }

/** Enough for a caption, and few enough for one line. */
const mostWords = 7

const phrasesOf = (segment: ScriptSegment) =>
  segment.type === 'break'
    ? []
    : segment.value
        // A sentence begins a caption of its own.
        .split(/\n+/)
        .flatMap(sentencesOf)
        .filter((line) => line.trim())
        .flatMap((line) => splitCaptionPhrases(line.trim(), mostWords))

const timeOf = (phrases: string[]) => phrases.reduce((sum, phrase) => sum + speakingTime(phrase), 0)

/** Spreads a script over a length. Its pauses are silent, and what is said shares the rest. */
export function timeScript(segments: ScriptSegment[], total: number): TimedCaption[] {
  const silence = segments.reduce((sum, segment) => sum + (segment.type === 'break' ? segment.seconds * 1000 : 0), 0)
  const whole = timeOf(segments.flatMap(phrasesOf))
  const spoken = Math.max(0, total - silence)
  let start = 0
  const captions = segments.flatMap((segment) => {
    if (segment.type === 'break') {
      start += segment.seconds * 1000
      return []
    }
    const phrases = phrasesOf(segment)
    const length = whole > 0 ? (timeOf(phrases) / whole) * spoken : 0
    const from = start
    start += length
    return estimatePhraseTimings(phrases, length).map(({ text, startMs, endMs }) => ({
      text,
      startMs: Math.round(startMs + from),
      endMs: Math.round(endMs + from),
    }))
  })
  return splitLongCaptions(splitWideCaptions(captions), maxCaptionMs)
}
