import type { Database } from '~/packages/db/database.types'

type Row = Database['public']['Tables']['chat_messages']['Row']

export type Attachment = {
  id: string
  name: string
  type: string
  size: number
  /** Where the file lies in the bucket `assets`. */
  storage_key?: string
  /** Only of files that lie elsewhere. */
  url?: string
}

/** A time that the writer named, by the writer's clock. Without `isDated` its sentence says no day that is understood. */
export type WrittenTime = { timestamp: string; timezone: string; text: string; isDated?: boolean }

/** On its way, waiting for a connection, or refused. */
export type SendState = 'sending' | 'waiting' | 'failed'

export type ChatMessage = Pick<Row, 'id' | 'channel_id' | 'parent_id' | 'created_at' | 'updated_at' | 'reply_count'> & {
  user_id: string
  content: string
  content_type: string
  attachments: Attachment[]
  mentions: string[]
  broadcast_mention_types: string[]
  is_edited: boolean
  is_deleted: boolean
  is_pinned: boolean
  /** Sent by itself, while its writer was away. */
  is_auto_reply: boolean
  reaction_counts: Record<string, number>
  /** How much was said about each of its files. */
  comment_counts: Record<string, number>
  event_timestamps: WrittenTime[]
  /** The signs that the signed-in person has set. */
  user_reaction_emojis?: string[]
  _state?: SendState
}

const listOf = <Item>(value: unknown): Item[] => (Array.isArray(value) ? (value as Item[]) : [])

/** A stored row as the chat holds it, whether it was read or told of by the database. */
export function normalizeChatMessage(row: { [column: string]: unknown }): ChatMessage {
  const { chat_reactions: own, ...known } = row as Partial<Row> & { chat_reactions?: { emoji: string }[] }
  return {
    id: known.id ?? '',
    channel_id: known.channel_id ?? '',
    parent_id: known.parent_id ?? null,
    user_id: known.user_id ?? '',
    content: known.content ?? '',
    content_type: known.content_type ?? 'text',
    attachments: listOf(known.attachments),
    mentions: listOf(known.mentions),
    broadcast_mention_types: listOf(known.broadcast_mention_types),
    is_edited: known.is_edited ?? false,
    is_deleted: known.is_deleted ?? false,
    is_pinned: known.is_pinned ?? false,
    is_auto_reply: known.is_auto_reply ?? false,
    reply_count: known.reply_count ?? 0,
    reaction_counts: Object(known.reaction_counts ?? {}) as Record<string, number>,
    comment_counts: Object(known.comment_counts ?? {}) as Record<string, number>,
    event_timestamps: listOf(known.event_timestamps),
    created_at: new Date(known.created_at ?? Date.now()).toISOString(),
    updated_at: known.updated_at ?? '',
    ...(own && { user_reaction_emojis: own.map(({ emoji }) => emoji) }),
  }
}

/** How far the clocks of page and database may lie apart. */
const matchWindow = 60_000

const isSameList = (one: unknown[], other: unknown[]) => JSON.stringify(one) === JSON.stringify(other)

/** Whether a stored row is the message that the page shows already under another id. */
export function isOptimisticMatch(shown: ChatMessage, stored: ChatMessage): boolean {
  return (
    shown._state !== undefined &&
    stored._state === undefined &&
    shown.channel_id === stored.channel_id &&
    shown.user_id === stored.user_id &&
    shown.parent_id === stored.parent_id &&
    shown.content === stored.content &&
    shown.content_type === stored.content_type &&
    shown.attachments.length === stored.attachments.length &&
    isSameList(shown.mentions, stored.mentions) &&
    isSameList(shown.broadcast_mention_types, stored.broadcast_mention_types) &&
    Math.abs(Date.parse(shown.created_at) - Date.parse(stored.created_at)) <= matchWindow
  )
}

/** Part of a conversation as far as it is loaded, the oldest first. */
export type Loaded = { messages: ChatMessage[]; hasOlder: boolean; hasNewer: boolean }

const byTime = (one: ChatMessage, other: ChatMessage) =>
  one.created_at < other.created_at ? -1 : one.created_at > other.created_at ? 1 : one.id < other.id ? -1 : 1

/** What only the page knows of a message stays when its row comes again. */
function merge(shown: ChatMessage | undefined, news: ChatMessage): ChatMessage {
  if (!shown) return news
  // An older state of the row that was still on its way.
  if (shown.updated_at && news.updated_at && Date.parse(news.updated_at) < Date.parse(shown.updated_at)) return shown
  return { ...news, user_reaction_emojis: news.user_reaction_emojis ?? shown.user_reaction_emojis }
}

/**
 * All that happens to a conversation passes here: pages, own messages, rows that the database tells of. Whatever comes
 * twice is one message, and what was deleted goes.
 */
export function mergeMessages(before: ChatMessage[], news: ChatMessage[]): ChatMessage[] {
  const messages = new Map(before.map((message) => [message.id, message]))
  for (const one of news) {
    // What others have answered stays within reach.
    if (one.is_deleted && one.reply_count === 0) {
      messages.delete(one.id)
      continue
    }
    const twin = messages.has(one.id) ? undefined : before.find((shown) => isOptimisticMatch(shown, one))
    if (twin) messages.delete(twin.id)
    messages.set(one.id, merge(messages.get(one.id), one))
  }
  return [...messages.values()].sort(byTime)
}

/** Whether a message speaks to somebody by itself. */
export const names = (message: ChatMessage, userId: string): boolean =>
  message.mentions.includes(userId) || message.broadcast_mention_types.includes('channel')
