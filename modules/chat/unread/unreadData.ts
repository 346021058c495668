import type { QueryClient } from '@tanstack/react-query'
import { frameQuery } from '~/packages/core/workspace/frameAnswer'
import { backendClient } from '~/packages/db/backendClient'
import { channelsQuery } from '~/modules/chat/channels/channelsData'

export type ChatUnreadCount = { channel_id: string; unread_count: number; unread_mentions: number; is_direct: boolean }

/** What is new in all channels: one request, however many there are. */
export const unreadQuery = (workspaceId: string) =>
  frameQuery(
    'chat',
    ['chat-unread-counts', workspaceId],
    () => backendClient.rpc('get_chat_unread_counts', { p_workspace_id: workspaceId }),
    // Whoever comes from another device has read there.
    { workspaceId, staleTime: 60_000, refetchOnWindowFocus: 'always' },
  )

/** Channels that the person has just marked as unread; they stay so until they are opened anew. */
const keptUnread = new Set<string>()

export const isKeptUnread = (channelId: string) => keptUnread.has(channelId)
export const releaseUnread = (channelId: string) => void keptUnread.delete(channelId)

/** Changes the numbers on screen, before or without asking. */
export function countUnread(
  queryClient: QueryClient,
  workspaceId: string,
  channelId: string,
  change: (count: ChatUnreadCount) => ChatUnreadCount,
): void {
  const { queryKey } = unreadQuery(workspaceId)
  queryClient.setQueryData(queryKey, (counts) => {
    if (!counts) return undefined
    const before = counts.find(({ channel_id }) => channel_id === channelId)
    const isDirect = queryClient
      .getQueryData(channelsQuery(workspaceId).queryKey)
      ?.some(({ id, type }) => id === channelId && type === 'direct')
    const none = { channel_id: channelId, unread_count: 0, unread_mentions: 0, is_direct: isDirect ?? false }
    const after = change(before ?? none)
    return [
      ...counts.filter((count) => count !== before),
      ...(after.unread_count + after.unread_mentions > 0 ? [after] : []),
    ]
  })
}

export async function markChannelRead(channelId: string, messageId: string): Promise<void> {
  const asked = { p_channel_id: channelId, p_message_id: messageId }
  await backendClient.rpc('mark_channel_read', asked).throwOnError()
}

/** Makes a message and all after it new again. Other parts of the page hear of it. */
export async function markChannelUnread(
  queryClient: QueryClient,
  workspaceId: string,
  channelId: string,
  messageId: string,
): Promise<void> {
  keptUnread.add(channelId)
  const asked = { p_channel_id: channelId, p_message_id: messageId }
  const { data } = await backendClient.rpc('mark_channel_unread', asked).throwOnError()
  const { unread_count = 0, unread_mentions = 0 } = data[0] ?? {}
  countUnread(queryClient, workspaceId, channelId, (count) => ({ ...count, unread_count, unread_mentions }))
  const detail = { workspaceId, unreadIncrement: unread_count, mentionIncrement: unread_mentions }
  window.dispatchEvent(new CustomEvent('notif-store:channel-unread', { detail }))
}
