import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** A workspace that a person still has with the sister brand. */
export type LockedWorkspace = { legacyWorkspaceId: string; name: string; migrationStatus: string }

/** Those that nobody has brought over yet. */
export function lockedWorkspacesQuery(userId: string) {
  return queryOptions({
    queryKey: ['legacy-workspaces', userId, 'locked'],
    queryFn: async ({ signal }): Promise<LockedWorkspace[]> => {
      const { data } = await backendClient
        .from('workspace_migration_requests')
        .select('id, legacy_workspace_id, name, status')
        .eq('user_id', userId)
        .in('status', ['none', 'failed', 'cancelled'])
        .order('name')
        .abortSignal(signal)
        .throwOnError()
      return data.map(({ id, legacy_workspace_id, name, status }) => ({
        legacyWorkspaceId: legacy_workspace_id ?? id,
        name: name ?? '',
        migrationStatus: status ?? 'none',
      }))
    },
    staleTime: 5 * 60_000,
  })
}
