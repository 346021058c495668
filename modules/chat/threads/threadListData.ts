import { infiniteQueryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { Quoted } from '~/modules/chat/catchUp/triage'

const pageSize = 30

/** The threads that the person follows, page by page. */
export const followedThreadsQuery = (workspaceId: string) =>
  infiniteQueryOptions({
    // Read anew with all other news of the chat.
    queryKey: ['chat-news', workspaceId, 'threads'],
    queryFn: async ({ pageParam, signal }) => {
      const asked = { p_workspace_id: workspaceId, p_limit: pageSize, p_offset: pageParam }
      // Whoever leaves the list ends its reading, which would lack what is said until they come back.
      const { data } = await backendClient.rpc('list_followed_threads', asked).abortSignal(signal).throwOnError()
      return data.map((thread) => ({
        ...thread,
        parent: thread.parent as unknown as Quoted,
        replies: thread.replies as unknown as Quoted[],
      }))
    },
    initialPageParam: 0,
    getNextPageParam: (last, pages) => (last.length === pageSize ? pages.length * pageSize : undefined),
    enabled: workspaceId !== '',
  })

export type FollowedThread = Awaited<
  ReturnType<NonNullable<ReturnType<typeof followedThreadsQuery>['queryFn']>>
>[number]
