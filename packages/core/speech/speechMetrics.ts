import { spokenWordsIn } from '~/packages/core/documents/wordsIn'
import { isWordIn, languageSpoken } from './soundAlike'

export type PracticeMetrics = {
  wordsPerMinute: number
  pauseCount: number
  fillerWordCount: number
  /** One for each time. */
  fillerWords: string[]
  totalWords: number
  /** In seconds. */
  speakingDuration: number
}

/** What people say while they think, in English and Norwegian. */
const fillers = [
  { pattern: /\bu{1,9}m{1,9}\b/gi, label: 'um' },
  { pattern: /\bu{1,9}h{1,9}\b/gi, label: 'uh' },
  // "er" is a word in Norwegian.
  { pattern: /\b(?:er{1,9}m{1,9}|eh{1,9}m{0,9})\b/gi, label: 'eh' },
  { pattern: /\byou know\b/gi, label: 'you know' },
  { pattern: /\bi mean\b/gi, label: 'I mean' },
  { pattern: /\b(?:kind|sort) of\b/gi, label: 'kind of' },
  { pattern: /\bbasically\b/gi, label: 'basically' },
  { pattern: /\bactually\b/gi, label: 'actually' },
  { pattern: /\bliterally\b/gi, label: 'literally' },
  { pattern: /(?<!\p{L})øh{1,9}m{0,9}\b/giu, label: 'øh' },
  { pattern: /\bliksom\b/gi, label: 'liksom' },
  { pattern: /\bpå en måte\b/gi, label: 'på en måte' },
  { pattern: /\bikke sant\b/gi, label: 'ikke sant' },
]

/** How somebody spoke, by what was written down of it. Its sentences tell of the pauses. */
export function computeSpeechMetrics(transcript: string, duration: number): PracticeMetrics {
  const totalWords = spokenWordsIn(transcript)
  const language = languageSpoken(transcript)
  const fillerWords = fillers.flatMap(({ pattern, label }) =>
    (transcript.match(pattern) ?? []).flatMap((said) => (isWordIn(language, said) ? [] : label)),
  )
  return {
    wordsPerMinute: duration > 0 ? Math.round(totalWords / (duration / 60)) : 0,
    pauseCount: Math.max(0, (transcript.match(/[.!?…؟۔।。！？]+/g)?.length ?? 0) - 1),
    fillerWordCount: fillerWords.length,
    fillerWords,
    totalWords,
    speakingDuration: duration,
  }
}
