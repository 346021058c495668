import { userAssetStorageKey } from '~/packages/core/files/userAssetStorageKey'
import { backendClient } from '~/packages/db/backendClient'
import { readEdgeFunctionError } from '~/packages/db/backendError'
import type { FunctionAnswer } from '~/packages/db/callFunction'
import { assetTracker } from './assetTracker'
import type { UploadedMedia } from './uploadMedia'

type Place = { presetStorageKey?: string; workspaceId?: string | null; designId?: string | null }

/** Lets the server copy a picture, film or sound from another site; null when that failed. */
export async function uploadExternalAsset(
  address: string,
  userId: string,
  fileName: string,
  { presetStorageKey, workspaceId, designId }: Place = {},
): Promise<Omit<UploadedMedia, 'url'> | null> {
  const storageKey = presetStorageKey ?? userAssetStorageKey(userId, fileName)
  const body = { url: address, bucket: 'assets', storage_key: storageKey }
  const { data, error } = await backendClient.functions.invoke<FunctionAnswer<'upload-from-url'>>('upload-from-url', {
    body,
  })
  if (error || !data) {
    const { message } = await readEdgeFunctionError(error)
    console.warn('[stockAssetUploader] Failed to upload external asset:', `Edge upload failed: ${message}`)
    return null
  }
  const { signed_url: url, content_type: mimeType, size } = data
  void assetTracker({ name: fileName, url, storageKey, mimeType, size, userId, workspaceId, designId })
  return { storageKey, mimeType, size }
}
