/*
 * Reads the automation pauses that stand and offers the mutations that set or lift them, for the
 * whole platform or for one workspace. Changes go through backend functions, not through the
 * table. After a success the pause queries are invalidated, so pausesQuery reads the new state;
 * both outcomes are told in a toast.
 */
import { queryOptions, useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { errorMessageOf } from '~/packages/db/backendError'
import { showToast } from '~/shared/ui/showToast'
import { readWorkspaceNames } from './findWorkspaces'

/** Pauses that stand now: that of the platform, and those of single workspaces. */
export const pausesQuery = queryOptions({
  queryKey: ['flow-pauses', 'platform'],
  // The names need a second request once the pauses are known. readWorkspaceNames gives an empty
  // map if it fails, so the pauses are still listed, only without names. The same signal cancels
  // both requests.
  queryFn: async ({ signal }) => {
    const pauses = backendClient.from('flow_pauses').select('id, workspace_id, reason, paused_by, created_at')
    const { data } = await pauses.order('created_at', { ascending: false }).abortSignal(signal).throwOnError()
    const names = await readWorkspaceNames(
      data.map(({ workspace_id }) => workspace_id),
      signal,
    )
    // A pause of the platform has no workspace id and gets the name null, as does one whose name
    // could not be read.
    return data.map((pause) => ({ ...pause, workspace_name: names.get(pause.workspace_id ?? '') ?? null }))
  },
})

/**
 * With paused false the same call lifts the pause. A reason that is undefined drops out of the
 * JSON sent to the backend.
 */
type Pause = { paused: boolean; reason?: string }

/** Stops all automations or those of one workspace, and lets them go on. */
export function useAutomationControls() {
  const { t } = useTranslation('common')
  const queryClient = useQueryClient()
  // Query keys match by their beginning, so this reaches pausesQuery and any other query that
  // starts with 'flow-pauses'.
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['flow-pauses'] })
  const fail = (title: string) => showToast({ kind: 'error', title })
  return {
    setGlobalPause: useMutation({
      mutationFn: async ({ paused, reason }: Pause) => {
        const wish = { p_paused: paused, p_reason: reason }
        // Without throwOnError the client would resolve with the error in its result, and a
        // refused call would end in onSuccess.
        await backendClient.rpc('flow_admin_set_global_pause', wish).throwOnError()
      },
      meta: { tellsFailure: true },
      onSuccess: (_, { paused }) => {
        showToast({
          title: paused
            ? t('i18n.allAutomationsPausedPlatformWide', 'All automations paused platform-wide')
            : t('i18n.globalAutomationPauseLifted', 'Global automation pause lifted'),
        })
        // Returning the promise keeps the mutation pending until the active pause queries have
        // been fetched again.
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
      // Works like the global pause, but the workspace id is required here and limits the change
      // to that workspace.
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
