/*
 * Restores or purges a deleted workspace, and tells the logs, the user and the cached lists about
 * it. Both mutations go through end, which asks the edge function first and turns to a database
 * procedure only when no HTTP status came back. Once end resolves, onSuccess writes the log
 * entries, shows a toast and refreshes; when it throws, none of that runs and the failure title in
 * meta applies.
 */
import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { logAccountActivity, logSuperAdminAction } from '~/packages/core/activity/auditLogs'
import { backendClient } from '~/packages/db/backendClient'
import { errorMessageOf, readEdgeFunctionError, refusal } from '~/packages/db/backendError'
import { getRoutingRegion } from '~/packages/db/routingRegion'
import { showToast } from '~/shared/ui/showToast'
import { useWorkspaceRefresh } from '~/modules/operators/workspaces/useWorkspaceActions'

type Deleted = { id: string; name: string }

/**
 * The keys are also the action names sent to the edge function, and they form the type of end's
 * first argument, so a new action needs its procedure here.
 */
const procedures = { purge: 'purge_workspace_now', restore: 'restore_workspace' } as const

/** By the service of the region; where it gives no answer at all, by the procedures of the region that this page is led to. */
async function end(action: keyof typeof procedures, id: string, region: string): Promise<void> {
  const body = { action, workspace_id: id, region }
  const { data, error } = await backendClient.functions.invoke<{ ok?: boolean; error?: string }>(
    'admin-deleted-customers',
    { body },
  )
  // Only a truthy ok counts as done. An answer without it, even one that came with no error, goes
  // on to the refusal below.
  if (data?.ok) return
  const otherwise = action === 'purge' ? 'Purge failed' : 'Restore failed'
  if (!error) throw refusal(data?.error ?? otherwise)
  // A status means that the service did answer, for example 403, so its own message is thrown.
  // Without a status the code falls through to the procedure.
  const { body: said, status } = await readEdgeFunctionError(error)
  // What the service refuses stays refused.
  if (status) throw refusal(errorMessageOf(said, otherwise))
  // throwOnError turns a database error into a rejection; without it a failed procedure would
  // count as success and be logged as such.
  await backendClient.rpc(procedures[action], { p_workspace_id: id }).throwOnError()
}

/** Both are told twice: to the console, and to those who look after the accounts. */
function record(action: string, activity: string, { id, name }: Deleted, mode: string) {
  const details = { workspace_name: name, region: getRoutingRegion(), mode }
  // Neither entry is awaited, so a slow log does not hold up the toast or the refresh.
  void logSuperAdminAction(action, 'workspace', id, name)
  void logAccountActivity(backendClient, { action: activity, resource: 'workspace', targetTenant: id, details })
}

export function useDeletedActions(onPurged: (id: string) => void) {
  const { t } = useTranslation('admin')
  const refresh = useWorkspaceRefresh()
  const restore = useMutation({
    mutationFn: ({ id }: Deleted) => end('restore', id, getRoutingRegion()),
    meta: { failureTitle: t('deletedWorkspaces.notRestored', 'The workspace could not be restored') },
    // The region is read again in record, not handed over from the mutation, so the logged region
    // is the one that holds when the work has ended.
    onSuccess: (_, workspace) => {
      record('restore_workspace', 'workspace_reactivated', workspace, 'restore_from_soft_delete')
      showToast({
        title: t('deletedWorkspaces.toasts.restored', 'Workspace restored'),
        text: t('deletedWorkspaces.toasts.restoredBody', 'The workspace has been restored and is now accessible.'),
      })
      // React Query waits for a promise returned here, so isPending lasts until the refresh has
      // settled.
      return refresh()
    },
  })
  const purge = useMutation({
    mutationFn: ({ id }: Deleted) => end('purge', id, getRoutingRegion()),
    meta: { failureTitle: t('deletedWorkspaces.notPurged', 'The workspace could not be deleted for good') },
    onSuccess: (_, workspace) => {
      // The caller hears of the purged id before the refresh starts, and can let go of a record
      // that is about to vanish from the lists.
      onPurged(workspace.id)
      record('purge_workspace', 'workspace_deleted', workspace, 'hard_delete_purge')
      showToast({
        title: t('deletedWorkspaces.toasts.purged', '✓ Workspace permanently deleted'),
        text: t('deletedWorkspaces.toasts.purgedBody', '"{{name}}" and all its data have been purged.', {
          name: workspace.name,
        }),
      })
      return refresh()
    },
  })
  return { restore, purge }
}
