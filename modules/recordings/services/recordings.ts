import { firstNameIn } from '~/packages/core/people/spokenName'
import type { HighlightClip, TimedWord } from '~/packages/core/recordings/film'
import { jsonIn } from '~/packages/core/ai/jsonIn'
import { readJson } from '~/packages/db/textStore'

export type Recording = {
  id: string
  workspace_id: string
  title: string
  url: string | null
  poster_url: string | null
  storage_path: string | null
  creator_id: string | null
  visibility: 'workspace' | 'public' | 'private'
  folder_id: string | null
  created_at: string
  duration_seconds: number | null
  view_count: number
  status: 'processing' | 'transcribed' | 'needs_review' | 'shared' | null
  problem: string | null
  transcript: string | null
  transcript_words: TimedWord[] | null
  summary: string | null
  clips: HighlightClip[] | null
  /** Texts that were made of it, by their kind. */
  pieces: Partial<Record<PieceKind, string>>
  /** Whether somebody has asked for its link. It can be switched off again, and end. */
  is_linked: boolean
  is_active: boolean | null
  expires_at: string | null
  has_password: boolean
}

export const pieceKinds = ['post', 'mail', 'article', 'chapters'] as const
export type PieceKind = (typeof pieceKinds)[number]

type AiStatus = { key: string; english: string; tone: 'warning' | 'info' | 'success' | 'muted' }

const states: Record<string, AiStatus> = {
  processing: { key: 'aiStatusProcessing', english: 'Processing', tone: 'warning' },
  transcribed: { key: 'aiStatusTranscribed', english: 'Transcribed', tone: 'info' },
  needs_review: { key: 'aiStatusNeedsReview', english: 'Needs review', tone: 'warning' },
  shared: { key: 'aiStatusShared', english: 'Shared', tone: 'success' },
  summary: { key: 'aiStatusSummaryReady', english: 'Summary ready', tone: 'success' },
  none: { key: 'aiStatusNotProcessed', english: 'Not processed', tone: 'muted' },
}

/** How far the texts of a recording are, in one word. */
export const recordingAiStatus = ({
  status,
  summary,
  transcript,
}: Partial<Pick<Recording, 'status' | 'summary' | 'transcript'>>): AiStatus =>
  states[status ?? ''] ?? states[summary ? 'summary' : transcript ? 'transcribed' : 'none']!

const clock = (seconds: number) => `${Math.floor(seconds / 60)}:${String(Math.floor(seconds % 60)).padStart(2, '0')}`

/** What was said, in lines of a few seconds that begin with their time. Without times it is the text alone. */
export function timestampedTranscript(words: TimedWord[] | null, transcript: string): string {
  const lines: { start: number; text: string }[] = []
  for (const { text, start } of words ?? []) {
    if (start === null) continue
    const line = lines.at(-1)
    if (line && start - line.start < 10) line.text += /^\s/.test(text) || line.text.endsWith(' ') ? text : ` ${text}`
    else lines.push({ start, text: text.trim() })
  }
  return lines.length > 0 ? lines.map((line) => `[${clock(line.start)}] ${line.text}`).join('\n') : transcript
}

export const clipsInstruction = (duration: number | null): string =>
  `You find the most shareable highlight moments in a video from its timestamped transcript. Return ONLY JSON: an array of 2–6 objects {"start": number (seconds), "end": number (seconds), "title": string (max 60 chars), "summary": string (one sentence)}. Each clip should be 15–90 seconds, non-overlapping, ordered by start time${
    duration ? `, and within the video length of ${Math.round(duration)} seconds.` : '.'
  }`

type Answered = { start?: unknown; end?: unknown; title?: unknown; summary?: unknown }

/** The highlights in an answer of the AI, within the film. One that lies behind its end is none. */
export function clipsIn(answer: string, duration: number | null, otherwise: string): HighlightClip[] {
  const found: unknown = readJson(jsonIn(answer, ['[', ']']))
  if (!Array.isArray(found)) return []
  return found.flatMap(({ start, end, title, summary }: Answered) => {
    if (typeof start !== 'number' || typeof end !== 'number' || !(end > start)) return []
    const clip = { start: Math.max(0, start), end: duration ? Math.min(end, duration) : end }
    if (clip.end <= clip.start) return []
    const words = (typeof title === 'string' && title.trim()) || otherwise
    return [{ ...clip, title: words.slice(0, 80), ...(typeof summary === 'string' && summary && { summary }) }]
  })
}

const mention = /@\[([^\]\n]+)\]\(([0-9a-f-]{36})\)/g

/** A text as its field holds it, in plain words, with the people who are named in it. */
export const plainComment = (typed: string): { text: string; mentioned: string[] } => ({
  text: typed.replace(mention, (_, name: string) => `@${firstNameIn(name)}`).trim(),
  mentioned: [...new Set(Array.from(typed.matchAll(mention), ([, , id = '']) => id))],
})

export type MentionPiece = { text: string; isMention: boolean }

/** A comment in pieces, of which those that name somebody are set off. */
export function mentionPieces(text: string): MentionPiece[] {
  const pieces: MentionPiece[] = []
  let at = 0
  for (const found of text.matchAll(/(?<=^|\s)@[^\s@]+/g)) {
    pieces.push({ text: text.slice(at, found.index), isMention: false }, { text: found[0], isMention: true })
    at = found.index + found[0].length
  }
  return [...pieces, { text: text.slice(at), isMention: false }]
}
