/*
 * Reads the library through a database function in pages of 50 and joins them into one flat list.
 * `assets` is an empty array until the first page is there, so callers need no check.
 */
import { useInfiniteQuery } from '@tanstack/react-query'
import type { LibraryFile } from '~/modules/files/services/libraryFile'
import { backendClient } from '~/packages/db/backendClient'

const pageSize = 50

async function readPage(
  workspaceId: string,
  search: string,
  type: string | undefined,
  offset: number,
  signal: AbortSignal,
) {
  const p_search = search.trim()
  // Recent files are asked for only when there is neither a search text nor a type; spaces alone
  // count as no text.
  const criteria = { ...(type && { type: [type] }), ...(!p_search && !type && { recent: true }) }
  const { data } = await backendClient
    .rpc('get_paginated_assets', {
      p_workspace_id: workspaceId,
      p_search: p_search || undefined,
      p_criteria: criteria,
      p_limit: pageSize,
      p_offset: offset,
    })
    .abortSignal(signal)
    .throwOnError()
  return data as LibraryFile[]
}

/** The files of the library, a page at a time, for whoever takes one of them along. */
export function useAssetLibraryPicker(workspaceId: string, search = '', type?: string) {
  const query = useInfiniteQuery({
    queryKey: ['workspace-dam-assets', workspaceId, search, type],
    queryFn: ({ pageParam, signal }) => readPage(workspaceId, search, type, pageParam, signal),
    initialPageParam: 0,
    // A page with fewer than 50 files is the last. After two full pages the next offset is 100.
    getNextPageParam: (page, pages) => (page.length < pageSize ? undefined : pages.length * pageSize),
    enabled: workspaceId !== '',
    select: ({ pages }) => pages.flat(),
  })
  return { ...query, assets: query.data ?? [] }
}
