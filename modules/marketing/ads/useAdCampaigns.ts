/*
 * Reads the newest campaigns and their results in one call to the database, and treats the answer
 * as fresh for five minutes (300_000 ms).
 */
import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { dayText } from './ads'

const mostShown = 8

/** The newest campaigns, with what they cost and brought in since they began. */
export function useAdCampaigns() {
  const workspaceId = useWorkspaceId()
  return useQuery(
    backendQuery(
      ['ad-campaigns', workspaceId, 'newest'],
      () => {
        // A fixed early start makes the range cover the whole life of a campaign up to today.
        const days = { p_from: '2000-01-01', p_to: dayText(new Date()) }
        const wanted = { p_workspace_id: workspaceId, ...days, p_newest: mostShown }
        // `id` settles the order of campaigns created at the same moment.
        return backendClient
          .rpc('ads_with_results', wanted, { get: true })
          .order('created_at', { ascending: false })
          .order('id')
      },
      { staleTime: 300_000 },
    ),
  )
}
