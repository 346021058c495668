/*
 * Holds the reads and calls behind the migration history. The three queries each select the user's
 * own rows, newest first, and keep them under a list name followed by the user id. The two calls
 * go to server functions: one takes a migration back, the other continues an import. Neither
 * touches the cache, so the component that calls them has to invalidate the lists afterwards.
 */
import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import type { Database } from '~/packages/db/database.types'

type Tables = Database['public']['Tables']
/**
 * `workspace` comes from the join in the select below and is null when there is no workspace to
 * join.
 */
export type Migration = Tables['workspace_migration_requests']['Row'] & { workspace: { name: string } | null }

const newestFirst = { ascending: false }

/** Workspaces that came over, or still may. */
export const migrationRequestsQuery = (userId: string) =>
  queryOptions({
    queryKey: ['migration-history', userId],
    // `throwOnError` turns a database error into a rejection, which is what makes the query count
    // as failed. The signal stops the request when the query is cancelled.
    queryFn: async ({ signal }): Promise<Migration[]> => {
      const all = backendClient.from('workspace_migration_requests').select('*, workspace:workspaces(name)')
      const own = all.eq('user_id', userId).order('requested_at', newestFirst)
      return (await own.abortSignal(signal).throwOnError()).data
    },
  })

export const legacyDesignImportsQuery = (userId: string) =>
  queryOptions({
    queryKey: ['migration-history-design-imports', userId],
    // Sorted by `created_at`, which the row type has as a plain string; `started_at` can be null
    // and would give no firm order.
    queryFn: async ({ signal }) => {
      const own = backendClient.from('legacy_design_imports').select().eq('user_id', userId)
      return (await own.order('created_at', newestFirst).abortSignal(signal).throwOnError()).data
    },
  })

export const legacyAssetImportsQuery = (userId: string) =>
  queryOptions({
    queryKey: ['migration-history-asset-imports', userId],
    queryFn: async ({ signal }) => {
      const own = backendClient.from('legacy_asset_imports').select().eq('user_id', userId)
      return (await own.order('created_at', newestFirst).abortSignal(signal).throwOnError()).data
    },
  })

export const rollbackMigration = (migrationId: string) => callFunction('workspace-migration-rollback', { migrationId })

export type ImportKind = 'design' | 'asset'
/**
 * Picks the server function by kind. A new `ImportKind` needs an entry here and in `lists`, or
 * indexing by kind no longer compiles.
 */
const functions = { design: 'orchestrate-legacy-import', asset: 'orchestrate-legacy-asset-import' } as const
/**
 * Must equal the first part of the matching query key above. `ImportRow` invalidates by these
 * names, and a different string would leave its list stale.
 */
export const lists = { design: 'migration-history-design-imports', asset: 'migration-history-asset-imports' }

/**
 * The workspace may be null, the old user's id may not; callers check that before they get here.
 */
export const retryLegacyImport = (kind: ImportKind, workspace_id: string | null, legacy_user_id: string) =>
  callFunction(functions[kind], { workspace_id, legacy_user_id, mode: 'retry' })
