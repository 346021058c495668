import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { logAccountActivity, logSuperAdminAction } from '~/packages/core/activity/auditLogs'
import { backendClient } from '~/packages/db/backendClient'
import { refusal } from '~/packages/db/backendError'
import { changeRow } from '~/shared/records/changeRow'
import { showToast } from '~/shared/ui/showToast'
import { normalizeSlug } from './workspaces'
import { workspaceLists } from './workspacesData'

type Named = { id: string; name: string }

/** Every list of the console shows workspaces as they are now. */
export function useWorkspaceRefresh() {
  const queryClient = useQueryClient()
  return () =>
    Promise.all(
      [...workspaceLists, 'super-admin-deleted'].map((list) => queryClient.invalidateQueries({ queryKey: [list] })),
    )
}

/** What was done to a workspace stands in the log of the console and in that of accounts. */
async function record(action: string, activity: string, { id, name }: Named, details: Record<string, string | null>) {
  await logSuperAdminAction(action, 'workspace', id, name, details)
  void logAccountActivity(backendClient, {
    action: activity,
    resource: 'workspace',
    targetTenant: id,
    details: { workspace_name: name, ...details },
  })
}

async function rename(workspace: Named & { slug: string | null }, typed: { name: string; slug: string }) {
  const { id, name: oldName } = workspace
  const [name, slug] = [typed.name.trim(), normalizeSlug(typed.slug.trim())]
  await changeRow('workspaces', id, {
    updated_at: new Date().toISOString(),
    ...(name && name !== oldName && { name }),
    ...(slug && slug !== workspace.slug && { slug }),
  })
  const details = { oldName, newName: typed.name, newSlug: typed.slug }
  await logSuperAdminAction('rename_workspace', 'workspace', id, name || oldName, details)
  void backendClient.functions.invoke('admin-sync-workspace-directory').catch(() => {})
}

async function setSuspended({ id, name }: Named, isSuspended: boolean, reason: string | null) {
  const access = {
    workspace_id: id,
    is_suspended: isSuspended,
    suspension_reason: isSuspended ? reason : null,
    suspended_at: isSuspended ? new Date().toISOString() : null,
  }
  await backendClient.from('workspace_access_control').upsert(access).throwOnError()
  const [action, activity] = isSuspended
    ? ['suspend_workspace', 'workspace_suspended']
    : ['unsuspend_workspace', 'workspace_reactivated']
  await record(action, activity, { id, name }, { reason })
}

async function softDelete({ id, name }: Named, reason: string | null) {
  const wish = { p_workspace_id: id, p_reason: reason ?? undefined }
  const { data } = await backendClient.rpc('admin_soft_delete_workspace', wish).throwOnError()
  if (data.length === 0) throw refusal('Soft-delete returned no row — workspace may not exist')
  await record('soft_delete_workspace', 'workspace_deleted', { id, name }, { mode: 'soft_delete' })
}

/** What the people who run the platform do to whole workspaces. */
export function useWorkspaceActions() {
  const { t } = useTranslation('admin')
  const refresh = useWorkspaceRefresh()
  const done = (title: string) => showToast({ title })
  return {
    /** Its dialog says itself what is taken. */
    rename: useMutation({
      mutationFn: ({
        workspace,
        ...typed
      }: {
        workspace: Named & { slug: string | null }
        name: string
        slug: string
      }) => rename(workspace, typed),
      meta: { tellsFailure: true },
      onSuccess: () => {
        done(t('workspaces.renamed', 'Workspace renamed successfully'))
        return refresh()
      },
    }),
    suspend: useMutation({
      mutationFn: async ({ workspaces, reason }: { workspaces: Named[]; reason: string | null }) => {
        for (const workspace of workspaces) await setSuspended(workspace, true, reason)
      },
      meta: { failureTitle: t('workspaces.notSuspended', 'The workspace could not be suspended') },
      onSuccess: (_, { workspaces }) =>
        done(
          t('workspaces.suspendedNow', {
            count: workspaces.length,
            defaultValue_one: 'Workspace suspended',
            defaultValue_other: '{{count}} workspaces suspended',
          }),
        ),
      onSettled: refresh,
    }),
    reactivate: useMutation({
      mutationFn: (workspace: Named) => setSuspended(workspace, false, null),
      meta: { failureTitle: t('workspaces.notReactivated', 'The workspace could not be reactivated') },
      onSuccess: () => done(t('workspaces.reactivated', 'Workspace reactivated')),
      onSettled: refresh,
    }),
    remove: useMutation({
      mutationFn: ({ workspace, reason }: { workspace: Named; reason: string | null }) => softDelete(workspace, reason),
      meta: { failureTitle: t('workspaces.notDeleted', 'The workspace could not be deleted') },
      onSuccess: () => done(t('workspaces.deletedNow', 'Workspace deleted')),
      onSettled: refresh,
    }),
  }
}
