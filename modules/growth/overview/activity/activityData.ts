import { infiniteQueryOptions, keepPreviousData } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { ActivityItem } from './activity'

type Wanted = { limit: number; kinds?: string[]; onlyHigh?: boolean }

/** What happened lately, some lines at a time. Without kinds all of them. */
export function activityQuery(workspaceId: string, { limit, kinds, onlyHigh = false }: Wanted) {
  return infiniteQueryOptions({
    // Under the name that changes of customers refresh.
    queryKey: ['crm-activities', 'feed', workspaceId, limit, kinds, onlyHigh],
    queryFn: async ({ pageParam: last, signal }) => {
      const before = last && { p_before: last.happened_at, p_before_id: last.id }
      const page = { p_workspace_id: workspaceId, p_limit: limit, p_kinds: kinds, p_only_high: onlyHigh, ...before }
      const { data } = await backendClient.rpc('customer_activity', page).abortSignal(signal).throwOnError()
      return data
    },
    initialPageParam: undefined as ActivityItem | undefined,
    getNextPageParam: (rows) => (rows.length === limit ? rows.at(-1) : undefined),
    enabled: workspaceId !== '',
    placeholderData: keepPreviousData,
  })
}
