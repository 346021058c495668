import { infiniteQueryOptions, keepPreviousData, queryOptions } from '@tanstack/react-query'
import { fileColumns, type LibraryFile } from '~/modules/files/services/libraryFile'
import { backendClient } from '~/packages/db/backendClient'
import type { ListState } from '~/shared/records/recordList'

export const pageSize = 100

export type LibraryView = Pick<ListState, 'search' | 'filters'>

async function readFiles(
  workspaceId: string,
  view: LibraryView,
  offset: number,
  signal: AbortSignal,
  limit = pageSize,
): Promise<LibraryFile[]> {
  const { folder, ...criteria } = view.filters
  const { data } = await backendClient
    .rpc('get_paginated_assets', {
      p_workspace_id: workspaceId,
      p_folder_id: folder?.[0],
      p_search: view.search,
      p_criteria: criteria,
      p_limit: limit,
      p_offset: offset,
    })
    .select(fileColumns)
    .abortSignal(signal)
    .throwOnError()
  return data
}

/** The files of the open folder, or those that a search found there, page after page. */
export function libraryQuery(workspaceId: string, { search, filters }: LibraryView) {
  const view = { search, filters }
  return infiniteQueryOptions({
    queryKey: ['library-files', workspaceId, view],
    queryFn: ({ signal, pageParam }): Promise<LibraryFile[]> => readFiles(workspaceId, view, pageParam, signal),
    initialPageParam: 0,
    getNextPageParam: (last, pages) => (last.length < pageSize ? undefined : pages.length * pageSize),
    // Those that were just deleted wait in the cache for their Undo.
    select: ({ pages }) => pages.flat().filter((file) => file.state !== 'deleted'),
    enabled: workspaceId !== '',
    placeholderData: keepPreviousData,
  })
}

/** A look at what the team has worked on, wherever it lies. */
export const changedLastQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['library-files', workspaceId, 'changed last'],
    queryFn: ({ signal }) => readFiles(workspaceId, { search: '', filters: { recent: ['yes'] } }, 0, signal, 12),
    select: (files) => files.filter((file) => file.state !== 'deleted'),
  })

/** As many files as can be changed at once. */
const mostAtOnce = 1000

/** The files directly in a folder, to do something with all of them. */
export const folderFilesQuery = (workspaceId: string, folderId: string) =>
  queryOptions({
    queryKey: ['library-files', workspaceId, 'all', folderId],
    queryFn: ({ signal }) =>
      readFiles(workspaceId, { search: '', filters: { folder: [folderId] } }, 0, signal, mostAtOnce),
    gcTime: 0,
  })
