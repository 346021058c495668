/*
 * Connects the upload queue to folder creation, to the online state and to the step that sends one
 * file. That step hashes the content, looks for a file with the same content unless the person has
 * already chosen what to do, stores the bytes and then adds or replaces the asset.
 */
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { whenOnline } from '~/packages/core/offline/whenOnline'
import type { OnProgress } from '~/packages/core/files/store'
import { userAssetStorageKey } from '~/packages/core/files/userAssetStorageKey'
import { computeFileChecksum } from './checksum'
import { ensureFolderTree } from './ensureFolderTree'
import { mayUpload } from './mayUpload'
import { addAsset, checkDuplicateAsset, replaceAsset, storeContent, type DuplicateCheckResult } from './uploadFile'
import { createUploads, type UploadItem } from './uploadQueue'

/** Stores one file and lists it, or says that its content is here already. Sent again it is still the same one. */
export async function uploadFileStep(
  item: UploadItem,
  folderId: string | null,
  onProgress?: OnProgress,
): Promise<'done' | DuplicateCheckResult> {
  const { file, id, choice } = item
  const place = { ...item.place, folderId }
  const checksum = await computeFileChecksum(file)
  if (!choice) {
    const found = await checkDuplicateAsset(checksum, file.size, place)
    // An earlier try may have got through without an answer.
    if (found.assetId === id) return 'done'
    // Ends before anything is stored. The step goes past this point for such a file once the item
    // carries a choice.
    if (found.isDuplicate) return found
  }
  // Without the right to edit the duplicate, a choice to replace it falls through to adding a new
  // asset under the item's own id.
  const replaced = choice === 'replace' && item.duplicate?.canEdit ? item.duplicate.assetId : undefined
  // Kept on the item, so that another run with the same item stores under the same key.
  item.storageKey ??= userAssetStorageKey(place.userId, file.name)
  const content = await storeContent(file, checksum, place, replaced ?? id, item.storageKey, onProgress)
  if (replaced) await replaceAsset(replaced, file, content, place)
  else await addAsset(id, file, content, place)
  return 'done'
}

export const uploads = createUploads({
  folders: ensureFolderTree,
  upload: (item, ...more) => (item.place.step ?? uploadFileStep)(item, ...more),
  isOnline: () => onlineMonitor.online,
  whenOnline,
})
onlineMonitor.subscribe(uploads.refresh)
mayUpload.set(true)
