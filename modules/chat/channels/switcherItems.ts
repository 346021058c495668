import { holdsWords } from '~/shared/ui/optionSearch'
import type { ChatChannel } from './channel'

type News = { mentions: (id: string) => number; unread: (id: string) => number }

/** Conversations to jump to: those that call the person first, then unread ones, then by their last message. */
export function switcherItems(
  channels: ChatChannel[],
  query: string,
  titleOf: (channel: ChatChannel) => string,
  { mentions, unread }: News,
  limit = 8,
): ChatChannel[] {
  return channels
    .filter((channel) => holdsWords(titleOf(channel), query))
    .sort(
      (one, other) =>
        mentions(other.id) - mentions(one.id) ||
        unread(other.id) - unread(one.id) ||
        (other.last_message_at ?? '').localeCompare(one.last_message_at ?? ''),
    )
    .slice(0, limit)
}
