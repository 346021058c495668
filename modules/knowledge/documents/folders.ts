/*
 * Reads the folders of a workspace as a flat list and turns that list into a sorted tree. The tree
 * is then the input for adding up documents from the lowest folders to the top ones. The query
 * also hands its answer over for offline use, under a key that carries the workspace.
 */
import { compareWords } from '~/packages/core/languages/compareWords'
import { queryOptions } from '@tanstack/react-query'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'

export type DocumentFolder = Pick<
  Database['public']['Tables']['document_folders']['Row'],
  'id' | 'name' | 'color' | 'parent_folder_id' | 'owner_id'
>
export type FolderNode = DocumentFolder & { children: FolderNode[] }

/** Folders within each other, by name. One whose upper folder is not in the list stands at the top. */
export function buildFolderTree(folders: DocumentFolder[]): FolderNode[] {
  // All nodes exist before the first is linked, so a child may come before its parent in the list.
  // The copies keep the cached query data free of children.
  const nodes = new Map(folders.map((folder): [string, FolderNode] => [folder.id, { ...folder, children: [] }]))
  const top: FolderNode[] = []
  for (const node of nodes.values()) (nodes.get(node.parent_folder_id ?? '')?.children ?? top).push(node)
  const sort = (list: FolderNode[]) => {
    list.sort((one, other) => compareWords(one.name, other.name))
    for (const { children } of list) sort(children)
  }
  sort(top)
  return top
}

export const foldersQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['kb-all-folders', workspaceId],
    queryFn: ({ signal, queryKey }) => {
      const read = async () => {
        const folders = backendClient.from('document_folders').select('id, name, color, parent_folder_id, owner_id')
        const { data } = await folders.eq('workspace_id', workspaceId).order('name').abortSignal(signal).throwOnError()
        return data
      }
      // The request has already begun when keepForOffline gets its promise. Thanks to throwOnError
      // a failed read rejects that promise and does not pass as an empty answer.
      return keepForOffline(`kb-folders:${workspaceId}`, queryKey, read())
    },
    enabled: workspaceId !== '',
    staleTime: 30_000,
    gcTime: 300_000,
  })

/** The number of documents in each folder, with all that lies below it. */
export function countsBelow(tree: FolderNode[], own: Map<string, number>): Map<string, number> {
  const totals = new Map<string, number>()
  const count = ({ id, children }: FolderNode): number => {
    // A folder with 2 documents of its own and subfolders that total 3 and 1 gets 6. One that is
    // missing from own starts at 0.
    const total = children.reduce((sum, child) => sum + count(child), own.get(id) ?? 0)
    totals.set(id, total)
    return total
  }
  tree.forEach(count)
  return totals
}

export const folderLists = ['kb-all-folders', 'document-folders']
