import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'

/** A word of a transcript, with its place in the film in seconds. */
export type TimedWord = { text: string; start: number | null; end: number | null }

/** A part of a film that is worth showing by itself, in seconds. */
export type HighlightClip = { start: number; end: number; title: string; summary?: string }

export type FilmComment = {
  id: string
  text: string
  author_name: string | null
  guest_id: string | null
  user_id: string | null
  avatar_url: string | null
  emoji: string | null
  timestamp_seconds: number | null
  mentioned_user_ids: string[] | null
  reactions: Record<string, string[]>
  created_at: string
}

/** A film as people outside see it. */
export type SharedFilm = {
  id: string
  title: string
  src: string
  poster: string | null
  duration_seconds: number | null
  clips: HighlightClip[] | null
  author: string | null
  created_at: string
  comments: FilmComment[]
  workspace: WorkspaceSigns & { name: string }
}

export const commentEmoji = ['❤️', '👍', '😂', '🔥', '😮'] as const
