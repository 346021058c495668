import type { ChatMessage } from '~/modules/chat/messages/chatMessage'

/** Lists over all conversations. */
export const chatViews = ['catch-up', 'threads', 'activity', 'meetings', 'huddles', 'saved'] as const
export type ChatView = (typeof chatViews)[number]

/**
 * What of the chat is open: only the list, a conversation, a thread beside it, a message that a link leads to. Where
 * they take turns, a conversation leads back to the view from which it was opened.
 */
export type ChatPlace = {
  channelId?: string
  thread?: string
  messageId?: string
  threadReply?: string
  /** A picture or film of that message, with what was said about it. */
  attachment?: string
  view?: ChatView
}

/** Where a message stands; an answer is shown in its thread. */
export const placeOfMessage = ({
  id,
  parent_id,
  channel_id: channelId,
}: Pick<ChatMessage, 'id' | 'parent_id' | 'channel_id'>): ChatPlace =>
  parent_id ? { channelId, messageId: parent_id, threadReply: id } : { channelId, messageId: id }

export function addressOf({ channelId, ...more }: ChatPlace): string {
  const query = new URLSearchParams(Object.entries(more).flatMap(([name, value]) => (value ? [[name, value]] : [])))
  return `/chat${channelId ? `/${channelId}` : ''}${query.size > 0 ? `?${query}` : ''}`
}

export function placeOfAddress({ pathname, search }: { pathname: string; search: string }): ChatPlace {
  const query = new URLSearchParams(search)
  const read = (name: string) => query.get(name) ?? undefined
  const [, channelId] = /^\/chat\/([^/]+)/.exec(pathname) ?? []
  const view = chatViews.find((one) => one === read('view'))
  return {
    channelId,
    thread: read('thread'),
    messageId: read('messageId'),
    threadReply: read('threadReply'),
    attachment: read('attachment'),
    view,
  }
}
