import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'

/** Whether this is the workspace that answers what people ask and report about the product itself. */
export function useIsSupportWorkspace(): boolean {
  const { data } = useQuery({
    queryKey: ['support-workspace'],
    queryFn: async ({ signal }) => {
      const setting = backendClient
        .from('platform_settings')
        .select('setting_value')
        .eq('setting_key', 'support_workspace')
      const { data: found } = await setting.abortSignal(signal).maybeSingle().throwOnError()
      return jsonObject(found?.setting_value ?? null).workspace_id ?? null
    },
    staleTime: Infinity,
  })
  return data === useWorkspaceId()
}
