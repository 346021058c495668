import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { onQueueChange } from '~/packages/core/offline/queueChanges'
import { useUserId } from '~/packages/core/identity/useUserId'
import type { Loaded } from './chatMessage'
import { fetchChanges, fetchFirstPage, type Place, placeKey } from './messagesData'
import { showWaiting } from './sendMessage'

/** A conversation as far as it is loaded. Read again, it asks only for what has changed. */
export function useChatMessages(place: Place, readUpTo?: string) {
  const queryClient = useQueryClient()
  const userId = useUserId()
  const { channelId, parentId } = place
  const query = useQuery({
    queryKey: placeKey(place),
    queryFn: ({ queryKey }): Promise<Loaded> => {
      const loaded = queryClient.getQueryData<Loaded>(queryKey)
      return loaded ? fetchChanges(place, userId, loaded) : fetchFirstPage(place, userId, readUpTo)
    },
    staleTime: 20_000,
    gcTime: 30 * 60_000,
  })
  const { isSuccess } = query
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
