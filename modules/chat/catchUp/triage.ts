import type { ChatPlace } from '~/modules/chat/hosts/chatPlace'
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
  /** When somebody asked to be reminded of it. */
  asked_at?: string | null
  /** Of a meeting: the code of its room, and where its invitation is answered. */
  code?: string
  link?: string
}

export type TriageKind =
  | 'dm'
  | 'thread'
  | 'mention'
  | 'reaction'
  | 'unread'
  | 'invitation'
  | 'huddle'
  | 'reminder'
  | 'meeting'

/** What somebody has missed. `parts` are the latest of what it is about, and `context` is what they answer. */
export type TriageItem = {
  id: string
  kind: TriageKind
  /** A meeting has none. */
  channel_id: string | null
  message_id: string | null
  created_at: string
  count: number
  parts: Quoted[]
  context: Quoted | null
}

/** Where a card leads in the chat. */
export function placeOfCard(item: Pick<TriageItem, 'kind' | 'channel_id' | 'message_id' | 'context'>): ChatPlace {
  const { kind, context } = item
  const [channelId, messageId] = [item.channel_id ?? undefined, item.message_id ?? undefined]
  if (kind === 'thread') return { channelId, thread: messageId }
  if (kind !== 'mention' && kind !== 'reminder' && kind !== 'reaction') return { channelId }
  // An answer is shown in its thread. What stands above a reaction is the message itself.
  if (context && kind !== 'reaction') return { channelId, messageId: context.id, threadReply: messageId }
  return { channelId, messageId }
}
