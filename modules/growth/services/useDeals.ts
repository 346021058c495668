import { useQuery } from '@tanstack/react-query'
import { useDealChanges } from '~/modules/growth/services/deals/useDealChanges'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { recentDeals } from './recentDeals'

/** A short list of deals, and changing them, for screens outside the pipeline. */
export function useDeals({ limit = 50, search = '' } = {}) {
  const workspaceId = useWorkspaceId()
  const { data: deals = [], ...query } = useQuery({
    queryKey: ['deals', workspaceId, { limit, search }],
    queryFn: ({ signal }) => recentDeals(workspaceId, search, limit, signal),
    enabled: workspaceId !== '',
  })
  return { deals, isLoading: query.isLoading, ...useDealChanges() }
}
