/*
 * Keeps track of where somebody is in a drive and what they have ticked there. `path` is the trail
 * of opened folders, and its last entry decides which listing is loaded. Ticked files and folders
 * are held apart from it, so they survive moving about. Each ticked folder also starts a count on
 * the server, which feeds the totals.
 */
import { useInfiniteQuery, useQueries } from '@tanstack/react-query'
import { useState } from 'react'
import type { DriveFile } from '~/packages/core/drives/driveFile'
import { callFunction } from '~/packages/db/callFunction'
import type { DriveClient } from './driveClients'
import type { FolderTotals } from './DrivePickerRow'

type Place = Pick<DriveFile, 'id' | 'name'>
const statsOf = (client: DriveClient, folderId: string) => ({
  action: 'folder-stats',
  provider: client.type,
  connectionId: client.connectionId,
  folderId,
})

/** One folder of a drive at a time, and what somebody chose in any of them. */
export function useDriveFolder(client: DriveClient) {
  const { type, connectionId } = client
  const [path, setPath] = useState<Place[]>([])
  const [files, setFiles] = useState<DriveFile[]>([])
  const [folders, setFolders] = useState<Place[]>([])
  // Undefined at the top, where the client falls back to the drive's own root.
  const here = path.at(-1)?.id
  const list = useInfiniteQuery({
    queryKey: ['drive-files', type, connectionId, here],
    queryFn: ({ pageParam }) => client.listFiles(here, pageParam),
    initialPageParam: undefined as string | undefined,
    // Without a token there is no further page.
    getNextPageParam: ({ nextPageToken }) => nextPageToken,
    select: ({ pages }) => pages.flatMap((page) => page.files),
    staleTime: 30_000,
  })
  const stats = useQueries({
    queries: folders.map(({ id }) => ({
      queryKey: ['drive-folder-stats', type, connectionId, id],
      queryFn: () => callFunction('drive-import', statsOf(client, id)),
      staleTime: 60_000,
    })),
    // `each` keeps the order of `folders`, and `totalsOf` relies on that to find a count by its
    // index. Counts that are still pending add 0 to the sums, so these grow as answers arrive.
    combine: (answers) => ({
      loading: answers.some(({ isPending }) => isPending),
      fileCount: answers.reduce((sum, { data }) => sum + (data?.fileCount ?? 0), 0),
      totalSize: answers.reduce((sum, { data }) => sum + (data?.totalSize ?? 0), 0),
      each: answers.map(({ data, isPending }): FolderTotals => ({ isLoading: isPending, ...data })),
    }),
  })
  // Compares by id, as a reloaded listing may bring new objects for the same entry.
  const toggle = <One extends Place>(chosen: One[], one: One) =>
    chosen.some(({ id }) => id === one.id) ? chosen.filter(({ id }) => id !== one.id) : [...chosen, one]
  return {
    path,
    list,
    files,
    folders,
    fileCount: files.length + stats.fileCount,
    totalSize: files.reduce((sum, { size }) => sum + (size ?? 0), stats.totalSize),
    isCounting: stats.loading,
    /** How much lies in a folder that was chosen. */
    totalsOf: (folderId: string) => stats.each[folders.findIndex(({ id }) => id === folderId)],
    /** Without a folder back to the top. */
    open: (folder?: Place) => {
      // A folder already on the trail cuts it back, any other is added: from A / B / C, opening B
      // gives A / B, and opening D gives A / B / C / D.
      const at = path.findIndex(({ id }) => id === folder?.id)
      setPath(!folder ? [] : at >= 0 ? path.slice(0, at + 1) : [...path, folder])
    },
    /** They have come over. */
    forgetFiles: () => setFiles([]),
    toggleFile: (file: DriveFile) => setFiles(toggle(files, file)),
    toggleDriveFolderSelection: (folder: Place) => setFolders(toggle(folders, folder)),
  }
}
