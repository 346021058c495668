import { createFolder } from '~/modules/files/services/foldersData'
import { backendClient } from '~/packages/db/backendClient'

type Place = { workspaceId: string; folderId: string | null }

/** The oldest folder of that name which is not in the bin. */
async function findFolder(workspaceId: string, name: string, parentId: string | null): Promise<string | undefined> {
  const found = backendClient
    .from('folders')
    .select('id')
    .match({ workspace_id: workspaceId, name })
    .is('deleted_at', null)
  const here = parentId ? found.eq('parent_id', parentId) : found.is('parent_id', null)
  const { data } = await here.order('created_at').limit(1).throwOnError()
  return data[0]?.id
}

/**
 * The folders for the paths of dropped files, found or made one after the other, by their paths. One that cannot be made is
 * missing, and what lay in it goes to the folder above.
 */
export async function ensureFolderTree(
  paths: string[],
  { workspaceId, folderId }: Place,
): Promise<Map<string, string>> {
  const folders = new Map<string, string>()
  const depth = (path: string) => path.split('/').length
  for (const path of [...new Set(paths.filter(Boolean))].toSorted((a, b) => depth(a) - depth(b))) {
    let parentId = folderId
    let prefix = ''
    for (const name of path.split('/')) {
      prefix = prefix ? `${prefix}/${name}` : name
      let id = folders.get(prefix)
      try {
        id ??= await findFolder(workspaceId, name, parentId)
        id ??= (await createFolder({ workspaceId, name, parentId })).id
        folders.set(prefix, id)
        parentId = id
      } catch (error) {
        console.warn('Failed to create folder structure:', error)
      }
    }
  }
  return folders
}
