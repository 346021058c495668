import type { ChatChannel } from '~/modules/chat/channels/channel'
import type { ChatMessage } from '~/modules/chat/messages/chatMessage'
import { plainMessage } from '~/modules/chat/services/messageBlocks'

export type QuickFilter = 'all' | 'mentions'

type News = {
  isUnread: (channelId: string) => boolean
  personal: (id: string) => number
  mentions: (id: string) => number
}

const isQuiet = ({ notification_preference, is_muted }: ChatChannel) => notification_preference === 'none' || is_muted
const byTime = (one: ChatChannel, other: ChatChannel) =>
  (other.last_message_at ?? '').localeCompare(one.last_message_at ?? '')

/** First what is new and speaks to the person or stands in a starred channel, then the rest; both by the last message. */
export function groupConversations(channels: ChatChannel[], filter: QuickFilter, news: News) {
  const shown = channels
    .filter(({ id, hidden_at }) => (filter === 'mentions' ? news.mentions(id) > 0 : !hidden_at || news.isUnread(id)))
    .sort(byTime)
  const isVip = (channel: ChatChannel) =>
    news.personal(channel.id) > 0 || (channel.is_starred && news.isUnread(channel.id))
  const others = shown.filter((channel) => !isVip(channel))
  return {
    vip: shown.filter(isVip),
    others: others.sort((one, other) => Number(isQuiet(one)) - Number(isQuiet(other))),
  }
}

export type LastMessage = Pick<ChatMessage, 'content' | 'user_id'> & { attachments: { name?: string }[] | null }

/** What the last message says on one line: its text, or what it brought. */
export function previewText({ content, attachments }: LastMessage): { text: string } | { files: number } {
  const [first, ...more] = attachments ?? []
  const text = plainMessage(content ?? '') || (more.length === 0 ? first?.name?.trim() : '')
  return text ? { text } : { files: more.length + 1 }
}
