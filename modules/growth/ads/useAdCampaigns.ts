import { useQuery } from '@tanstack/react-query'
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { dayText } from './ads'

const mostShown = 8

/** The newest campaigns, of one network or of all, with what they cost and brought in since they began. */
export function useAdCampaigns(platform?: AdPlatform) {
  const workspaceId = useWorkspaceId()
  return useQuery(
    backendQuery(
      ['ad-campaigns', workspaceId, 'newest', platform ?? null],
      () => {
        const wanted = { p_workspace_id: workspaceId, p_from: '2000-01-01', p_to: dayText(new Date()) }
        const found = backendClient.rpc('ads_with_results', wanted, { get: true })
        const narrowed = platform ? found.eq('platform', platform) : found
        return narrowed.order('created_at', { ascending: false }).order('id').limit(mostShown)
      },
      { staleTime: 300_000 },
    ),
  )
}
