import type { Database } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

type Tables = Database['public']['Tables']
export type SmsLog = Pick<
  Tables['hub_communication_logs']['Row'],
  | 'id'
  | 'direction'
  | 'from_number'
  | 'to_number'
  | 'transcript'
  | 'created_at'
  | 'created_by'
  | 'status'
  | 'ai_handled'
  | 'kb_source_id'
  | 'metadata'
>
export type SocialMessage = Pick<
  Tables['hub_social_messages']['Row'],
  | 'id'
  | 'platform'
  | 'direction'
  | 'sender_id'
  | 'recipient_id'
  | 'message_text'
  | 'media_urls'
  | 'sent_at'
  | 'created_at'
  | 'status'
  | 'ai_handled'
  | 'author_kind'
  | 'author_user_id'
  | 'kb_source_id'
>

export type MessageState = 'sending' | 'sent' | 'delivered' | 'failed'

/** A message by text, or by a service where customers write, in the one form in which people read them. */
export type ThreadMessage = {
  id: string
  threadId: string
  channel: 'sms' | 'instagram' | 'whatsapp' | 'messenger'
  direction: 'inbound' | 'outbound'
  fromHandle: string
  toHandle: string
  body: string
  attachments: string[]
  createdAt: string
  status: MessageState
  /** What the provider said of one that failed. */
  problem?: string
  aiHandled: boolean
  authorKind: 'customer' | 'ai' | 'human_agent'
  authorUserId: string | null
  kbSourceId: string | null
  _source: 'communication_logs' | 'hub_social_messages'
  _sourceId: string
}

const states: Record<string, MessageState | undefined> = {
  queued: 'sending',
  accepted: 'sending',
  sending: 'sending',
  sent: 'sent',
  failed: 'failed',
  undelivered: 'failed',
}
const stateOf = (status: string | null): MessageState => states[status ?? ''] ?? 'delivered'
const directionOf = (direction: string | null) => (direction === 'outbound' ? 'outbound' : 'inbound')
const authorOf = (direction: string | null, isByAi: boolean | null): ThreadMessage['authorKind'] => {
  if (directionOf(direction) === 'inbound') return 'customer'
  return isByAi ? 'ai' : 'human_agent'
}

export const smsLogToMessage = (log: SmsLog, threadId: string): ThreadMessage => ({
  id: `cl_${log.id}`,
  threadId,
  channel: 'sms',
  direction: directionOf(log.direction),
  fromHandle: log.from_number ?? '',
  toHandle: log.to_number ?? '',
  body: log.transcript ?? '',
  attachments: [],
  createdAt: log.created_at,
  status: stateOf(log.status),
  problem: jsonText(jsonObject(log.metadata).problem) || undefined,
  aiHandled: log.ai_handled === true,
  authorKind: authorOf(log.direction, log.ai_handled),
  authorUserId: log.created_by,
  kbSourceId: log.kb_source_id,
  _source: 'communication_logs',
  _sourceId: log.id,
})

const channels = ['instagram', 'whatsapp'] as const
/** What the services call their authors. */
const authors: Record<string, ThreadMessage['authorKind'] | undefined> = {
  customer: 'customer',
  ai: 'ai',
  human_agent: 'human_agent',
  user: 'human_agent',
}

export const socialMessageToMessage = (message: SocialMessage, threadId: string): ThreadMessage => ({
  id: `sm_${message.id}`,
  threadId,
  channel: channels.find((one) => one === message.platform) ?? 'messenger',
  direction: directionOf(message.direction),
  fromHandle: message.sender_id ?? '',
  toHandle: message.recipient_id ?? '',
  body: message.message_text ?? '',
  attachments: message.media_urls ?? [],
  createdAt: message.sent_at ?? message.created_at,
  status: stateOf(message.status),
  aiHandled: message.ai_handled === true,
  authorKind: authors[message.author_kind ?? ''] ?? authorOf(message.direction, message.ai_handled),
  authorUserId: message.author_user_id,
  kbSourceId: message.kb_source_id,
  _source: 'hub_social_messages',
  _sourceId: message.id,
})

/** Numbers are kept without the blanks with which people type them, and without the 0 that only counts at home. */
export const searchedText = (typed: string): string =>
  /^[+\d\s()./-]+$/.test(typed.trim())
    ? typed
        .replace('(0)', '')
        .replaceAll(/[\s()./-]/g, '')
        .replace(/^0+/, '')
    : typed.trim()
