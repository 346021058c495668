import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { type ChatUnreadCount, unreadQuery } from './unreadData'

const none: ChatUnreadCount[] = []

const personalOf = ({ is_direct, unread_count, unread_mentions }: ChatUnreadCount) =>
  is_direct ? unread_count : unread_mentions

/** What is new by channel, and how many of it speak to the person: mentions and direct messages. */
export function useUnread() {
  const { data: counts = none } = useQuery(unreadQuery(useWorkspaceId()))
  const byChannel = new Map(counts.map((count) => [count.channel_id, count]))
  return {
    isUnread: (channelId: string) => byChannel.has(channelId),
    personal: (channelId: string) => {
      const count = byChannel.get(channelId)
      return count ? personalOf(count) : 0
    },
    unread: (channelId: string) => byChannel.get(channelId)?.unread_count ?? 0,
    mentions: (channelId: string) => byChannel.get(channelId)?.unread_mentions ?? 0,
    total: counts.reduce((sum, count) => sum + personalOf(count), 0),
    totalMentions: counts.reduce((sum, { unread_mentions }) => sum + unread_mentions, 0),
  }
}
