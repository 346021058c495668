import { useMutation, useQueryClient } from '@tanstack/react-query'
import { enabledApps } from '~/packages/core/rights/enabledApps'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useAppRegistryIds } from './appRegistry'

/** Switches an app on or off for everybody in the workspace. */
export function useAppSwitch() {
  const workspace_id = useWorkspaceId()
  const queryClient = useQueryClient()
  const { currentMembership } = useCurrentWorkspace()
  const everyId = useAppRegistryIds()
  const { isAllAppsIncluded } = enabledApps(currentMembership?.apps ?? [])
  return useMutation({
    mutationFn: async ({ appId, enabled }: { appId: string; enabled: boolean }) => {
      // Without any row all apps are on; the first one to go must not take the others along.
      if (isAllAppsIncluded && everyId.length === 0) throw new Error('The catalogue of apps could not be read')
      const others = isAllAppsIncluded ? everyId.filter((id) => id !== appId) : []
      const rows = [...others.map((app_id) => ({ app_id, enabled: true })), { app_id: appId, enabled }]
      await backendClient
        .from('workspace_apps')
        .upsert(
          rows.map((row) => ({ ...row, workspace_id })),
          { onConflict: 'workspace_id,app_id' },
        )
        .throwOnError()
    },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['workspaces'] }),
  })
}
