/*
 * Holds the reads for an open file, its versions and its comments, and the call that changes
 * comments. Each read is a set of query options, so key and fetch stay together wherever it is
 * used. Reads go to the tables directly, while comment changes go through an edge function.
 * Failures are thrown in both cases, so the queries and the callers see them.
 */
import { queryOptions } from '@tanstack/react-query'
import { fileColumns, type LibraryFile } from '~/modules/files/services/libraryFile'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'

export const fileQuery = (id: string) =>
  queryOptions({
    queryKey: ['library-file', id],
    // Null means that no row was found, because it is deleted, missing or hidden from this user.
    // `FileView` shows that as a message of its own, apart from a failed request, which throws.
    queryFn: async ({ signal }): Promise<LibraryFile | null> => {
      const { data } = await backendClient
        .from('assets')
        .select(fileColumns)
        .eq('id', id)
        .neq('state', 'deleted')
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return data
    },
  })

type VersionRow = Database['public']['Tables']['asset_versions']['Row']
export type AssetVersion = Pick<
  VersionRow,
  'id' | 'storage_key' | 'size' | 'checksum' | 'metadata' | 'created_at' | 'created_by'
>

/**
 * `refresh` in `useFileActions` invalidates by the first part of this key, so renaming it here
 * means renaming it there.
 */
export const versionsQuery = (assetId: string) =>
  queryOptions({
    queryKey: ['asset-versions', assetId],
    // Newest first, which `FileVersions` needs for its numbering.
    queryFn: async ({ signal }): Promise<AssetVersion[]> => {
      const { data } = await backendClient
        .from('asset_versions')
        .select('id, storage_key, size, checksum, metadata, created_at, created_by')
        .eq('asset_id', assetId)
        .order('created_at', { ascending: false })
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })

export type AssetComment = { id: string; content: string; created_at: string; created_by: string | null }

export const commentsQuery = (assetId: string) =>
  queryOptions({
    queryKey: ['asset-comments', assetId],
    // Oldest first, unlike the versions, so a conversation reads downwards.
    queryFn: async ({ signal }): Promise<AssetComment[]> => {
      const { data } = await backendClient
        .from('asset_comments')
        .select('id, content, created_at, created_by')
        .eq('asset_id', assetId)
        .order('created_at')
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })

/**
 * A new comment brings its own id, chosen by the caller; the other two operations name an existing
 * comment.
 */
type Operation =
  | { operation: 'create'; id: string; asset_id: string; content: string }
  | { operation: 'update'; comment_id: string; content: string }
  | { operation: 'delete'; comment_id: string }

/**
 * Changes the server only. The cached comments stay as they are until the caller refreshes them.
 */
export async function invokeCommentOperation(body: Operation): Promise<void> {
  const { error } = await backendClient.functions.invoke('dam-comment-operations', { body })
  if (error) {
    console.error('[useAssetComments] Edge function error:', error)
    throw error
  }
}
