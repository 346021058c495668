import { spokenWordsIn } from '~/packages/core/documents/wordsIn'
import { sentencesOf } from '~/packages/core/languages/sentences'
import { joinWords } from '~/packages/core/languages/spokenWords'
import type { SpeakerTurn } from './recording'

/** From when until when, in seconds of the recording. */
export type SpeakingInterval = [start: number, end: number]

export type MixerParticipant = {
  userId: string
  name: string
  /** By the clock, in milliseconds. */
  intervals: SpeakingInterval[]
}
export type HintedParticipant = { user_id: string; name: string; intervals: SpeakingInterval[] }

/** Who was heard when, for whoever only hears voices. */
export type SpeakerHints = {
  version: 1
  source: 'recorder_mixer'
  recording_started_at: string
  num_speakers?: number
  participants: HintedParticipant[]
}

const round = (seconds: number) => Math.round(seconds * 100) / 100

/** Moments of the clock as seconds of the recording, which stood still during its pauses. */
function normaliseIntervals(
  intervals: SpeakingInterval[],
  startedAt: number,
  endedAt: number,
  pauses: SpeakingInterval[],
): SpeakingInterval[] {
  const placeOf = (moment: number) => {
    const at = Math.min(Math.max(moment, startedAt), endedAt)
    const paused = pauses.reduce((sum, [from, until]) => sum + Math.max(0, Math.min(until, at) - from), 0)
    return round((at - startedAt - paused) / 1000)
  }
  return intervals
    .map(([from, until]): SpeakingInterval => [placeOf(from), placeOf(until)])
    .filter(([start, end]) => end > start)
}

const lengthOf = (intervals: SpeakingInterval[]) => intervals.reduce((sum, [start, end]) => sum + end - start, 0)

export function buildSpeakerHints(
  participants: MixerParticipant[],
  startedAt: Date | null,
  endedAt = Date.now(),
  pauses: SpeakingInterval[] = [],
): SpeakerHints | null {
  if (!startedAt) return null
  const heard = participants
    .map(({ userId, name, intervals }) => ({
      user_id: userId,
      name,
      intervals: normaliseIntervals(intervals, startedAt.getTime(), endedAt, pauses),
    }))
    .filter(({ intervals }) => intervals.length > 0)
  if (heard.length === 0) return null
  const talkers = heard.filter(({ intervals }) => lengthOf(intervals) >= 5).length
  return {
    version: 1,
    source: 'recorder_mixer',
    recording_started_at: startedAt.toISOString(),
    ...(talkers >= 2 && { num_speakers: Math.min(talkers, 32) }),
    participants: heard,
  }
}

type Segment = { speaker: string; start?: number | null; end?: number | null }

/** Names for the neutral labels of a transcription, where one person was clearly heard while a label spoke. */
export function mapSpeakersToParticipants(
  segments: readonly Segment[],
  participants: readonly HintedParticipant[],
): Map<string, string> {
  const labels = new Map<string, { total: number; overlaps: number[] }>()
  if (participants.length > 0)
    for (const { speaker, start, end } of segments) {
      if (typeof start !== 'number' || typeof end !== 'number' || !(end > start)) continue
      const label = labels.get(speaker) ?? { total: 0, overlaps: participants.map(() => 0) }
      labels.set(speaker, label)
      label.total += end - start
      participants.forEach(({ intervals }, index) => {
        const shared = intervals.map(([from, until]): SpeakingInterval => [Math.max(from, start), Math.min(until, end)])
        label.overlaps[index] = (label.overlaps[index] ?? 0) + lengthOf(shared.filter(([from, until]) => until > from))
      })
    }
  const names = new Map<string, string>()
  for (const [speaker, { total, overlaps }] of labels) {
    const most = Math.max(...overlaps)
    const leader = overlaps.indexOf(most)
    const next = Math.max(0, ...overlaps.filter((_, index) => index !== leader))
    const name = participants[leader]?.name
    if (name && most >= Math.max(0.6, 0.3 * total) && (next === 0 || most >= 1.5 * next)) names.set(speaker, name)
  }
  return names
}

export type TimedWord = {
  type?: string | null
  text: string
  speaker_id?: string | null
  speaker?: string | null
  start?: number | null
  end?: number | null
}

export function groupWordsIntoTurns(words: readonly TimedWord[]): SpeakerTurn[] {
  const turns: SpeakerTurn[] = []
  let [speaker, text, start, last] = ['', '', 0, 0]
  const close = (end: number) => {
    if (text.trim()) turns.push({ speaker, text: text.trim(), start, end })
  }
  for (const word of words) {
    if (word.type && word.type !== 'word') continue
    const next = word.speaker_id || word.speaker || 'Speaker 1'
    if (next !== speaker && text) {
      close(word.start ?? last)
      text = ''
      start = word.start ?? last
    }
    if (!text) start = word.start ?? start
    speaker = next
    text = joinWords([text, word.text.trim()])
    last = word.end ?? last
  }
  close(last)
  return turns
}

const lettersIn = (text: string) => text.replace(/\s+/g, '').length

/** Tells each turn when its sentences begin, by the words that were heard. */
export function timeSentences(turns: readonly SpeakerTurn[], words: readonly TimedWord[]): SpeakerTurn[] {
  const spoken = words.filter(({ type }) => !type || type === 'word')
  let place = 0
  return turns.map((turn) => {
    const times = sentencesOf(turn.text).map((sentence) => {
      const begins = spoken[place]?.start ?? turn.start
      for (let left = lettersIn(sentence); left > 0 && place < spoken.length; place++)
        left -= lettersIn(spoken[place]!.text)
      return round(begins)
    })
    return { ...turn, times }
  })
}

/** In seconds: nobody speaks faster. */
const shortestWord = 0.2

/** What was written down while people spoke, with those pieces together that one person said in a row. */
export function joinPieces(pieces: readonly SpeakerTurn[]): SpeakerTurn[] {
  const turns: SpeakerTurn[] = []
  for (const { speaker, text: written, start: began, end } of pieces) {
    const text = written.trim()
    const before = turns.at(-1)
    if (!text) continue
    // What came at once, without its first words on their own, was said in the moments before.
    const start = Math.max(0, Math.min(began, end - shortestWord * spokenWordsIn(text)))
    // A long pause begins a new thought, and gives a place to aim at.
    if (before?.speaker === speaker && start - before.end < 4 && before.text.length < 600) {
      before.text = joinWords([before.text, text])
      before.end = round(Math.max(before.end, end))
    } else turns.push({ speaker, text, start: round(start), end: round(end) })
  }
  return turns
}
