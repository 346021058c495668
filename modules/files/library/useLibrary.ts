import { useInfiniteQuery, useQuery, type UseInfiniteQueryResult } from '@tanstack/react-query'
import { useState } from 'react'
import { folderPath, totalCounts } from '~/modules/files/services/folders'
import { foldersQuery, useAssetCounts } from '~/modules/files/services/foldersData'
import { type LibraryFile } from '~/modules/files/services/libraryFile'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { ListState } from '~/shared/records/recordList'
import { changedLastQuery, libraryQuery } from './libraryData'

export type LibraryQuery = UseInfiniteQueryResult<LibraryFile[]>

/** What the open folder holds: its folders, and its files as far as they are loaded. */
export function useLibrary(state: ListState, root: string | null) {
  const workspaceId = useWorkspaceId()
  const { data: folders = [], isSuccess } = useQuery(foldersQuery(workspaceId))
  const { folder: [asked] = [], ...narrowing } = state.filters
  const folderId = asked ?? root
  const filters = folderId ? { ...narrowing, folder: [folderId] } : narrowing
  const query = useInfiniteQuery(libraryQuery(workspaceId, { search: state.search, filters }))
  const isNarrowed = state.search !== '' || Object.keys(narrowing).length > 0
  const isTop = !folderId && !isNarrowed
  const { data: changedLast = [] } = useQuery({
    ...changedLastQuery(workspaceId),
    enabled: isTop && workspaceId !== '',
  })
  const path = folderPath(folders, folderId ?? undefined)
  return {
    folders,
    folderId,
    /** The address leads to a folder that was deleted, or is for others. */
    isMissing: isSuccess && folderId !== null && path.length === 0,
    /** Without the folder that is the top of this page. */
    path: path.slice(path.findIndex(({ id }) => id === root) + 1),
    isNarrowed,
    subfolders: isNarrowed
      ? []
      : folders.filter((folder) => folder.parent_id === folderId && (folderId !== null || !folder.is_personal)),
    totals: totalCounts(folders, useAssetCounts().folderCounts),
    /** From all folders, at the top alone, where they would not all be listed anyway. */
    changedLast: isTop && changedLast.some(({ folder_id }) => folder_id !== null) ? changedLast : [],
    query,
  }
}

/** Ticked files, by their ids. Shift takes all between the last one and this. */
export function useFileSelection(files: LibraryFile[], place: string) {
  const [chosen, setChosen] = useState<{ ids: string[]; last?: string; place: string }>({ ids: [], place })
  const current = chosen.place === place ? chosen : { ids: [], last: undefined }
  const ids = current.ids.filter((id) => files.some((file) => file.id === id))
  const set = (next: string[], last?: string) => setChosen({ ids: next, last, place })
  return {
    ids,
    clear: () => set([]),
    toggle(id: string, isRange = false) {
      const places = [current.last, id].map((one) => files.findIndex((file) => file.id === one))
      const [from = -1, to = -1] = places.toSorted((a, b) => a - b)
      if (isRange && from >= 0) {
        const between = files.slice(from, to + 1).map((file) => file.id)
        set([...new Set([...ids, ...between])], id)
      } else set(ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id], id)
    },
  }
}
