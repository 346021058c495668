import { infiniteQueryOptions, queryOptions, type QueryClient } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { ActivityItem, ActivityKind } from './activity'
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

/** The database looks at no more of each conversation at a time. */
const activityPage = 30
const month = 30 * 86_400_000

export const activityKey = (workspaceId: string) => [newsKey, workspaceId, 'activity']

/** What colleagues did in the last month, and before that for whoever reads on. Some kinds, or all where none is chosen. */
export const activityQuery = (workspaceId: string, kinds: ActivityKind[]) =>
  infiniteQueryOptions({
    queryKey: [...activityKey(workspaceId), kinds],
    queryFn: async ({ pageParam, signal }) => {
      const page = {
        p_workspace_id: workspaceId,
        p_limit: activityPage,
        ...(pageParam && { p_before: pageParam }),
        ...(kinds.length > 0 && { p_kinds: kinds }),
      }
      const { data } = await backendClient.rpc('chat_activity', page).abortSignal(signal).throwOnError()
      return data as unknown as ActivityItem[]
    },
    initialPageParam: '',
    getNextPageParam: (rows, _pages, before) => {
      if (rows.length === activityPage) return rows.at(-1)?.created_at
      return before ? undefined : new Date(Date.now() - month).toISOString()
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

export async function finishCard(
  workspaceId: string,
  { id, created_at }: Pick<TriageItem, 'id' | 'created_at'>,
): Promise<void> {
  const card = { p_workspace_id: workspaceId, p_id: id, p_at: created_at }
  await backendClient.rpc('finish_chat_card', card).throwOnError()
}

/** Takes things out of the activity by their ids, or all of a kind. */
export async function clearActivity(workspaceId: string, items: string[]): Promise<void> {
  await backendClient.rpc('clear_chat_activity', { p_workspace_id: workspaceId, p_items: items }).throwOnError()
}
