import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showFailure } from '~/shared/notices/showFailure'
import { finishCard, refreshNews, triageQuery } from './newsData'
import type { TriageItem } from './triage'

const withoutMeetings = (items: TriageItem[]) => items.filter(({ kind }) => kind !== 'meeting')

/** The cards of what somebody has missed. One that is done goes at once. Beside the feed, invitations to meetings stand there. */
export function useTriage(isBesideFeed = false) {
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const query = triageQuery(workspaceId)
  const finish = async (item: TriageItem) => {
    await queryClient.cancelQueries({ queryKey: query.queryKey })
    queryClient.setQueryData(query.queryKey, (items) => items?.filter(({ id }) => id !== item.id))
    try {
      await finishCard(workspaceId, item)
    } catch (error) {
      showFailure(error)
    }
    void refreshNews(queryClient)
    void queryClient.invalidateQueries({ queryKey: ['chat-unread-counts'] })
  }
  return { cards: useQuery({ ...query, select: isBesideFeed ? withoutMeetings : undefined }), finish }
}
