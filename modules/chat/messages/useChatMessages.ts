/*
 * Loads one conversation or thread into the query cache under its `placeKey` and keeps that entry
 * current. One effect compares incoming acks with the cached messages, the other merges in what
 * waits in the local queue. Both can invalidate the key, which runs `queryFn` again on top of what
 * is cached.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { onQueueChange } from '~/packages/core/offline/queueChanges'
import { useUserId } from '~/packages/core/identity/useUserId'
import { type ChatAck, subscribeChatAcks } from '~/modules/chat/live/chatAcks'
import type { ChatMessage, Loaded } from './chatMessage'
import { keepConversation } from './keptConversations'
import { fetchChanges, fetchFirstPage, type Place, placeKey } from './messagesData'
import { showWaiting } from './sendMessage'

/** A conversation as far as it is loaded. Read again, it asks only for what has changed. */
export function useChatMessages(place: Place, readUpTo?: string) {
  const queryClient = useQueryClient()
  const userId = useUserId()
  // The effects depend on these two strings and not on `place`, so a caller may pass a new object
  // at each render without subscribing anew.
  const { channelId, parentId } = place
  const query = useQuery({
    queryKey: placeKey(place),
    queryFn: async ({ queryKey }): Promise<Loaded> => {
      const before = queryClient.getQueryData<Loaded>(queryKey)
      // `readUpTo` counts only for the first load: it is not in the key, and a cached conversation
      // ignores it.
      const loaded = await (before ? fetchChanges(place, userId, before) : fetchFirstPage(place, userId, readUpTo))
      // A browser without room shows them all the same.
      if (!parentId) void keepConversation(channelId, loaded).catch(() => undefined)
      return loaded
    },
    staleTime: 20_000,
    gcTime: 30 * 60_000,
  })
  const { isSuccess } = query
  // What has not arrived a moment after somebody did it was lost on its way.
  useEffect(() => {
    const timers = new Set<ReturnType<typeof setTimeout>>()
    const hear = (isBehind: (shown: ChatMessage | undefined, ack: ChatAck) => boolean) => (ack: ChatAck) => {
      // A channel message may carry null here while `parentId` is undefined, so both are brought
      // to undefined before they are compared. Replies in a thread do not stir the channel's own
      // list, nor the reverse.
      if ((ack.parent_id ?? undefined) !== parentId) return
      const look = () => {
        const queryKey = placeKey({ channelId, parentId })
        // Read when the timer fires, so a message that came in within that second causes no fetch.
        const shown = queryClient.getQueryData<Loaded>(queryKey)?.messages.find(({ id }) => id === ack.message_id)
        if (isBehind(shown, ack)) void queryClient.invalidateQueries({ queryKey })
      }
      timers.add(setTimeout(look, 1000))
    }
    const stop = subscribeChatAcks(channelId, {
      onMessageSent: hear((shown) => !shown),
      onMessageUpdated: hear(
        (shown, { updated_at = '' }) => shown !== undefined && Date.parse(shown.updated_at) < Date.parse(updated_at),
      ),
      onMessageDeleted: hear((shown) => shown !== undefined && !shown.is_deleted),
    })
    return () => {
      timers.forEach((timer) => clearTimeout(timer))
      stop()
    }
  }, [queryClient, channelId, parentId])
  useEffect(() => {
    if (!isSuccess) return
    const show = () => void showWaiting(queryClient, { channelId, parentId }).catch(() => undefined)
    show()
    return onQueueChange((news) => {
      show()
      if (news === 'sent') void queryClient.invalidateQueries({ queryKey: placeKey({ channelId, parentId }) })
    })
  }, [queryClient, channelId, parentId, isSuccess])
  return query
}
