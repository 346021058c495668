import { useQuery } from '@tanstack/react-query'
import { useSearchParams } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { backendClient } from '~/packages/db/backendClient'

export const ranges = ['7d', '30d', '90d'] as const
export type Range = (typeof ranges)[number]
export type Scope = 'me' | 'team'

type Counted = {
  recordings: number
  seconds: number
  /** Of those whose mood is known, how many went well. */
  good: number
  judged: number
  speaker: string | null
  turns: number
}

/** Anything else counts as 90 days. */
export const daysOf = (range: string): number => ({ '7d': 7, '30d': 30 })[range] ?? 90

/** Whose figures are shown. The choice of administrators stays in the address, where the workspace lets them look. */
export function useMeetingStatsScope() {
  const [address, setAddress] = useSearchParams()
  const { isAdmin } = useCurrentWorkspace()
  const oversightEnabled = useWorkspaceSettings().settings.meetings_admin_oversight === true
  const canViewTeam = isAdmin && oversightEnabled
  const scope: Scope = canViewTeam && address.get('mstats') === 'team' ? 'team' : 'me'
  const setScope = (next: Scope) =>
    setAddress(
      (now) => {
        if (next === 'team' && canViewTeam) now.set('mstats', 'team')
        else now.delete('mstats')
        return now
      },
      { replace: true },
    )
  return { scope, setScope, canViewTeam, isAdmin, oversightEnabled }
}

/** How much was recorded, for how long, and who spoke most. */
export function useMeetingMetrics(range: Range = '7d', scope: Scope = 'me') {
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  return useQuery({
    queryKey: ['notetaker-metrics', workspaceId, userId, range, scope],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .rpc('meeting_metrics', { p_workspace_id: workspaceId, p_days: daysOf(range), p_scope: scope })
        .abortSignal(signal)
        .throwOnError()
      return data as Counted
    },
    enabled: workspaceId !== '' && userId !== '',
  })
}
