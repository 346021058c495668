/*
 * Describes two lists of files as query options, so that whoever uses them shares the same key and
 * cache. Both call a database function, pick the same columns and wait until a workspace is known.
 */
import { queryOptions } from '@tanstack/react-query'
import { fileColumns, type LibraryFile } from '~/modules/files/services/libraryFile'
import { backendClient } from '~/packages/db/backendClient'

/** Files that nobody would find, the newest first. */
export const missingMetadataQuery = (workspaceId: string, limit = 50) =>
  queryOptions({
    queryKey: ['missing-metadata-assets', workspaceId, limit],
    // `throwOnError` turns a failed answer into a rejection, without which `retry` would never
    // start. The signal ends a request that is no longer needed.
    queryFn: async ({ signal }): Promise<LibraryFile[]> => {
      const asked = backendClient.rpc('get_assets_missing_metadata', { p_workspace_id: workspaceId, p_limit: limit })
      return (await asked.select(fileColumns).abortSignal(signal).throwOnError()).data
    },
    enabled: workspaceId !== '',
    staleTime: 30_000,
    retry: 2,
  })

/** Files that are outdated, or may soon no longer be used. */
export const lifecycleReviewQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['lifecycle-review-items', workspaceId],
    // The limit is fixed here, so unlike above it needs no place in the key.
    queryFn: async ({ signal }): Promise<LibraryFile[]> => {
      const asked = backendClient.rpc('get_lifecycle_review_items', { p_workspace_id: workspaceId, p_limit: 50 })
      return (await asked.select(fileColumns).abortSignal(signal).throwOnError()).data
    },
    enabled: workspaceId !== '',
    staleTime: 30_000,
    retry: 2,
  })
