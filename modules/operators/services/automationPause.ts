import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { errorMessageOf } from '~/packages/db/backendError'
import { showToast } from '~/shared/ui/showToast'

/** Pauses that stand now: that of the platform, and those of single workspaces. */
export const pausesQuery = backendQuery(['flow-pauses', 'platform'], () =>
  backendClient
    .from('flow_pauses')
    .select('id, workspace_id, reason, paused_by, created_at, workspace:workspaces(name)')
    .order('created_at', { ascending: false }),
)

type Pause = { paused: boolean; reason?: string }

/** Stops all automations or those of one workspace, and lets them go on. */
export function useAutomationControls() {
  const { t } = useTranslation('common')
  const queryClient = useQueryClient()
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['flow-pauses'] })
  const fail = (title: string) => showToast({ kind: 'error', title })
  return {
    setGlobalPause: useMutation({
      mutationFn: async ({ paused, reason }: Pause) => {
        const wish = { p_paused: paused, p_reason: reason }
        await backendClient.rpc('flow_admin_set_global_pause', wish).throwOnError()
      },
      meta: { tellsFailure: true },
      onSuccess: (_, { paused }) => {
        showToast({
          title: paused
            ? t('i18n.allAutomationsPausedPlatformWide', 'All automations paused platform-wide')
            : t('i18n.globalAutomationPauseLifted', 'Global automation pause lifted'),
        })
        return refresh()
      },
      onError: (error) =>
        fail(
          t('i18n.failedToUpdateGlobalPause', 'Failed to update global pause: {{message}}', {
            message: errorMessageOf(error),
          }),
        ),
    }),
    setWorkspacePause: useMutation({
      mutationFn: async ({ workspaceId, paused, reason }: Pause & { workspaceId: string }) => {
        const wish = { p_workspace_id: workspaceId, p_paused: paused, p_reason: reason }
        await backendClient.rpc('flow_admin_set_workspace_pause', wish).throwOnError()
      },
      meta: { tellsFailure: true },
      onSuccess: (_, { paused }) => {
        showToast({
          title: paused
            ? t('i18n.workspaceAutomationsPaused', 'Workspace automations paused')
            : t('i18n.workspaceAutomationsResumed', 'Workspace automations resumed'),
        })
        return refresh()
      },
      onError: (error) =>
        fail(
          t('i18n.failedToUpdateWorkspacePause', 'Failed to update workspace pause: {{message}}', {
            message: errorMessageOf(error),
          }),
        ),
    }),
  }
}
