import type { WrittenTime } from '~/modules/chat/messages/chatMessage'
/** A message or a reaction as a card quotes it. */
export type Quoted = {
  id: string
  user_id: string
  created_at: string
  text?: string
  times?: WrittenTime[]
  file?: string
  emoji?: string
}

export type TriageKind = 'dm' | 'thread' | 'mention' | 'reaction' | 'unread' | 'invitation' | 'huddle'

/** What somebody has missed. `parts` are the latest of what it is about, and `context` is what they answer. */
export type TriageItem = {
  id: string
  kind: TriageKind
  channel_id: string
  message_id: string | null
  created_at: string
  count: number
  parts: Quoted[]
  context: Quoted | null
}
