import { createFolder } from '~/modules/files/services/foldersData'
import { backendClient } from '~/packages/db/backendClient'

/** A folder for what is begun together. With the same id there is only one, however often it is asked for. */
export async function makeFolder(
  { workspaceId, folderId: id }: { workspaceId: string; folderId: string },
  name: string,
) {
  const known = backendClient.from('folders').select('id').eq('id', id).maybeSingle()
  if (!(await known.throwOnError()).data) await createFolder({ id, workspaceId, name, parentId: null })
}
