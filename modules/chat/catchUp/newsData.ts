import { queryOptions, type QueryClient } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { ActivityItem } from './activity'
import type { TriageItem } from './triage'

const newsKey = 'chat-news'

/** The cards of what somebody has missed. */
export const triageQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: [newsKey, workspaceId, 'triage'],
    queryFn: async () => {
      const { data } = await backendClient.rpc('chat_triage', { p_workspace_id: workspaceId }).throwOnError()
      return data as unknown as TriageItem[]
    },
    enabled: workspaceId !== '',
  })

/** What colleagues did in the last month. */
export const activityQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: [newsKey, workspaceId, 'activity'],
    queryFn: async () => {
      const { data } = await backendClient.rpc('chat_activity', { p_workspace_id: workspaceId }).throwOnError()
      return data as unknown as ActivityItem[]
    },
    enabled: workspaceId !== '',
  })

/** How long both lists are. */
export const newsCountsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: [newsKey, workspaceId, 'counts'],
    queryFn: async () =>
      (await backendClient.rpc('chat_news_counts', { p_workspace_id: workspaceId }).single().throwOnError()).data,
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })

export const refreshNews = (queryClient: QueryClient) => queryClient.invalidateQueries({ queryKey: [newsKey] })

export async function finishCard(workspaceId: string, { id, created_at }: TriageItem): Promise<void> {
  const card = { p_workspace_id: workspaceId, p_id: id, p_at: created_at }
  await backendClient.rpc('finish_chat_card', card).throwOnError()
}

/** Takes things out of the activity by their ids, or all of a kind. */
export async function clearActivity(workspaceId: string, items: string[]): Promise<void> {
  await backendClient.rpc('clear_chat_activity', { p_workspace_id: workspaceId, p_items: items }).throwOnError()
}
