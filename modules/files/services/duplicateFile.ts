import { userAssetStorageKey } from '~/packages/core/files/userAssetStorageKey'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { storedFile, type LibraryFile } from './libraryFile'

async function copy(from: string, to: string): Promise<string> {
  const { error } = await backendClient.storage.from('assets').copy(from, to)
  if (error) throw error
  return to
}

/** A second file with the same content, state and rules, stored by itself, so that each may go its own way. */
export async function duplicateFile(file: LibraryFile, name: string, userId: string): Promise<void> {
  const { storageKey, thumbKey, previewKey } = storedFile(file)
  // As they are now: the list may have been read a while ago.
  const kept = backendClient.from('assets').select('restrictions, state, expires_on, checksum').eq('id', file.id)
  const { data } = await kept.single().throwOnError()
  const id = crypto.randomUUID()
  const beside = (key: string) => `${file.workspace_id}/assets/${id}/${key.split('/').at(-1)}`
  const metadata = {
    ...jsonObject(file.metadata),
    ...(storageKey && { storageKey: await copy(storageKey, userAssetStorageKey(userId, file.name)) }),
    ...(thumbKey && { thumbKey: thumbKey === storageKey ? undefined : await copy(thumbKey, beside(thumbKey)) }),
    ...(previewKey && { previewKey: await copy(previewKey, beside(previewKey)) }),
  }
  if (storageKey && thumbKey === storageKey) metadata.thumbKey = metadata.storageKey
  const { workspace_id, folder_id, description, type, url, thumbnail_url, tags, size } = file
  const row = {
    id,
    workspace_id,
    folder_id,
    description,
    type,
    thumbnail_url,
    tags,
    size,
    name,
    metadata,
    ...data,
    user_id: userId,
  }
  await backendClient
    .from('assets')
    .insert({ ...row, url: storageKey ? `/storage/v1/object/assets/${String(metadata.storageKey)}` : url })
    .throwOnError()
}
