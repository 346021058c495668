/*
 * Writes a recording as a file to keep: the transcript as Markdown or plain text, the timed words
 * as captions. The functions return name, type and content, and leave the saving to the caller.
 * Captions take three steps: cuesOf gathers words into cues, inLines breaks each into two lines,
 * and momentOf writes its times.
 */
import { plainFileName } from '~/shared/files/fileNameOf'
import { colon } from '~/packages/core/languages/colon'
import { endsSentence } from '~/packages/core/languages/sentences'
import type { TimedWord } from '~/packages/core/meetings/speakers'
import { translations } from '~/packages/core/translations'
import { clockText } from '~/shared/recording/clockText'

type Exported = {
  title: string | null
  created_at: string
  duration_seconds: number | null
  text: string | null
  edited_text: string | null
}

/**
 * The check comes first because toISOString throws on an invalid date. The day is the one in UTC,
 * not that of the reader.
 */
const dayOfFile = (created: string) => {
  const date = new Date(created)
  return Number.isNaN(date.getTime()) ? 'unknown' : date.toISOString().slice(0, 10)
}

const titleOf = ({ title, created_at }: Pick<Exported, 'title' | 'created_at'>, kind: 'transcript' | 'captions') =>
  title || `${kind}-${dayOfFile(created_at)}`

const fileName = (title: string, ending: string) => `${plainFileName(title).toLowerCase()}.${ending}`

export type WrittenFile = { name: string; type: string; content: string }

export function writeTranscript(recording: Exported, format: 'md' | 'txt'): WrittenFile {
  const text = recording.edited_text || recording.text || ''
  const title = titleOf(recording, 'transcript')
  const name = fileName(title, format)
  // Plain text holds just the words, without title, date or duration.
  if (format === 'txt') return { name, type: 'text/plain', content: text }
  const date = new Date(recording.created_at)
  const { t, language } = translations
  const lines = [
    `# ${title}`,
    '',
    `**${t('notes:file.date', 'Date')}${colon(language).trimEnd()}** ${Number.isNaN(date.getTime()) ? t('notes:file.unknown', 'Unknown') : date.toLocaleDateString(language)}`,
    `**${t('notes:file.duration', 'Duration')}${colon(language).trimEnd()}** ${clockText((recording.duration_seconds ?? 0) * 1000)}`,
    '',
    '---',
    '',
    text,
  ]
  return { name, type: 'text/markdown', content: lines.join('\n') }
}

type Cue = { start: number; end: number; text: string }
const longestLine = 42
const longestCue = 2 * longestLine
/**
 * In seconds, from the end of one word to the start of the next.
 */
const longestPause = 1.2

/** A few words at a time, at most two lines, parted where somebody else speaks, pauses or ends a sentence. */
export function cuesOf(words: readonly TimedWord[]): Cue[] {
  const cues: Cue[] = []
  let speaker: string | null | undefined
  for (const word of words) {
    // Sounds and gaps that carry another type, and words without a start, are passed over before
    // they can touch the speaker or the pause. A missing type counts as a word.
    if ((word.type && word.type !== 'word') || typeof word.start !== 'number') continue
    // A word without an end is given 0.3 seconds.
    const end = word.end ?? word.start + 0.3
    const before = cues.at(-1)
    // The >= leaves room for the joining space: 79 and 4 characters make 84 and still fit, 80 and
    // 4 begin a new cue. The end of a sentence parts only after more than 20 characters, so a
    // short 'Yes.' does not stand alone.
    const isNext =
      !before ||
      speaker !== (word.speaker_id ?? word.speaker) ||
      word.start - before.end > longestPause ||
      before.text.length + word.text.length >= longestCue ||
      (endsSentence(before.text) && before.text.length > 20)
    speaker = word.speaker_id ?? word.speaker
    if (isNext) cues.push({ start: word.start, end, text: word.text.trim() })
    else {
      before.text += ` ${word.text.trim()}`
      before.end = end
    }
  }
  return cues
}

const inLines = (text: string) => {
  if (text.length <= longestLine) return text
  // Breaks at the last space up to position 42, or up to the middle if the text is longer than 84.
  // Without such a space the text stays on one line.
  const middle = text.lastIndexOf(' ', Math.max(longestLine, Math.ceil(text.length / 2)))
  return middle > 0 ? `${text.slice(0, middle)}\n${text.slice(middle + 1)}` : text
}

function momentOf(seconds: number, mark: '.' | ','): string {
  // Rounded before it is split, so that the carry reaches the larger units: 59.9996 gives 60000
  // and is written 00:01:00.000, not with 60 seconds.
  const whole = Math.round(seconds * 1000)
  const part = (size: number, within: number, digits = 2) =>
    String(Math.floor(whole / size) % within).padStart(digits, '0')
  return `${part(3_600_000, 100)}:${part(60_000, 60)}:${part(1000, 60)}${mark}${part(1, 1000, 3)}`
}

/** As WebVTT, or as SubRip for programs that know only that. */
export function writeCaptions(
  recording: Pick<Exported, 'title' | 'created_at'>,
  words: readonly TimedWord[],
  format: 'vtt' | 'srt',
): WrittenFile {
  const mark = format === 'vtt' ? '.' : ','
  const cues = cuesOf(words).map(({ start, end, text }, index) => {
    // A line with an arrow would begin another cue.
    const said = inLines(text.replaceAll('-->', '→'))
    // The line break at the end and the one from join together make the blank line that parts two
    // cues.
    return `${index + 1}\n${momentOf(start, mark)} --> ${momentOf(end, mark)}\n${said}\n`
  })
  const content = (format === 'vtt' ? 'WEBVTT\n\n' : '') + cues.join('\n')
  return { name: fileName(titleOf(recording, 'captions'), format), type: 'text/plain', content }
}
