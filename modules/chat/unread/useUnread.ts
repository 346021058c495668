import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { channelsQuery } from '~/modules/chat/channels/channelsData'
import { unreadQuery, type ChatUnreadCount } from './unreadData'

const none: ChatUnreadCount[] = []

/** What is new by channel, and how many of it speak to the person: mentions and direct messages. */
export function useUnread() {
  const workspaceId = useWorkspaceId()
  const { data: counts = none } = useQuery(unreadQuery(workspaceId))
  const { data: channels } = useQuery({ ...channelsQuery(workspaceId), enabled: workspaceId !== '' })
  const byChannel = new Map(counts.map((count) => [count.channel_id, count]))
  const personal = (channelId: string) => {
    const { unread_count = 0, unread_mentions = 0 } = byChannel.get(channelId) ?? {}
    const isDirect = channels?.some(({ id, type }) => id === channelId && type === 'direct')
    return isDirect ? unread_count : unread_mentions
  }
  return {
    isUnread: (channelId: string) => byChannel.has(channelId),
    personal,
    total: counts.reduce((sum, { channel_id }) => sum + personal(channel_id), 0),
  }
}
