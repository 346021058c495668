import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'

const usual = { enabled: true, delayHours: 24 }

/** After how many hours a resolved ticket closes by itself. */
export function useAutoCloseResolvedRule() {
  const workspaceId = useWorkspaceId()
  const { data = usual, isLoading } = useQuery({
    queryKey: ['support-automation-rule', workspaceId, 'auto_close_resolved'],
    queryFn: async ({ signal }) => {
      const { data: rule } = await backendClient
        .from('support_automation_rules')
        .select('is_enabled, config')
        .eq('workspace_id', workspaceId)
        .eq('rule_key', 'auto_close_resolved')
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      const { delay_hours } = jsonObject(rule?.config)
      return {
        enabled: rule?.is_enabled !== false,
        delayHours: typeof delay_hours === 'number' ? delay_hours : usual.delayHours,
      }
    },
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })
  return { ...data, isLoading }
}
