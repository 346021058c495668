import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import type { ChatChannel } from '~/modules/chat/channels/channel'
import { channelsQuery } from '~/modules/chat/channels/channelsData'
import type { Loaded } from '~/modules/chat/messages/chatMessage'
import { refreshNews } from '~/modules/chat/catchUp/newsData'
import { messagesKey } from '~/modules/chat/messages/messagesData'
import { countUnread, isKeptUnread, markChannelRead, releaseUnread, unreadQuery } from './unreadData'

const rest = 500

/** Read is what was seen. Tells the database at most twice a second. */
export function useMarkRead({ id, workspace_id: workspaceId, last_read_at }: ChatChannel): (messageId: string) => void {
  const queryClient = useQueryClient()
  const readUpTo = useRef(last_read_at ?? '')
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => releaseUnread(id), [id])
  return (messageId) => {
    const messages = queryClient.getQueryData<Loaded>(messagesKey(id))?.messages ?? []
    const message = messages.find((one) => one.id === messageId)
    const isRead = message && Date.parse(message.created_at) <= (Date.parse(readUpTo.current) || 0)
    if (!message || message._state || isRead || isKeptUnread(id)) return
    clearTimeout(timer.current)
    timer.current = setTimeout(() => {
      readUpTo.current = message.created_at
      const isAll = messages.at(-1) === message
      if (isAll)
        countUnread(queryClient, workspaceId, id, (count) => ({ ...count, unread_count: 0, unread_mentions: 0 }))
      markChannelRead(id, messageId).then(
        () => {
          queryClient.setQueryData(channelsQuery(workspaceId).queryKey, (channels) =>
            channels?.map((one) => (one.id === id ? { ...one, last_read_at: message.created_at } : one)),
          )
          void refreshNews(queryClient)
          if (!isAll) void queryClient.invalidateQueries({ queryKey: unreadQuery(workspaceId).queryKey })
        },
        // The next message in view tells it again.
        () => (readUpTo.current = ''),
      )
    }, rest)
  }
}
