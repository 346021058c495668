import { userAssetStorageKey } from '~/packages/core/files/userAssetStorageKey'
import { addressesOfWaiting } from '~/packages/core/files/waitingFiles'
import { backendClient } from '~/packages/db/backendClient'
import { downscaleImageForUpload } from './downscaleImageForUpload'

const bucket = 'assets'
const year = 365 * 24 * 3600

/** A file that somebody put into a design. */
export type UploadedMedia = { url: string; storageKey: string; mimeType: string; size: number }

/** Stores a picture, film or sound for use in designs; null when that failed. Large pictures are made smaller first. */
export async function uploadToAssetsBucket(file: File, userId: string): Promise<UploadedMedia | null> {
  const stored = (await downscaleImageForUpload(file)) ?? file
  const storageKey = userAssetStorageKey(userId, stored.name)
  const files = backendClient.storage.from(bucket)
  const { error } = await files.upload(storageKey, stored, { cacheControl: String(year), contentType: stored.type })
  if (error) {
    console.warn('[storage] Upload error:', error.message)
    return null
  }
  const [{ data }, waiting] = await Promise.all([
    files.createSignedUrl(storageKey, year),
    addressesOfWaiting([storageKey], bucket),
  ])
  // Without a connection the file is kept here, and shown from here.
  const url = waiting[storageKey] ?? data?.signedUrl ?? `/storage/v1/object/${bucket}/${storageKey}`
  return { url, storageKey, mimeType: stored.type, size: stored.size }
}
