import { backendClient } from '~/packages/db/backendClient'
import { downscaleImageForUpload } from './downscaleImageForUpload'

const bucket = 'assets'
const year = 365 * 24 * 3600

/** A file that somebody put into a design. */
export type UploadedMedia = { url: string; storageKey: string; mimeType: string; size: number }

/**
 * Where a person's file is stored: in their own folder, under a name that says what it is and that no other file has.
 * Storage takes only plain letters.
 */
export function userAssetStorageKey(userId: string, fileName: string): string {
  const [, name = '', ending = ''] = /^(.*?)(\.\w{1,8})?$/s.exec(fileName.normalize('NFKD')) ?? []
  const plain = name
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/[^\w-]+/g, '-')
    .replace(/^-+|-+$/g, '')
  const random = crypto.randomUUID().slice(0, 8)
  return `${userId}/${plain.slice(0, 80) || 'file'}-${random}${ending.toLowerCase()}`
}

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
  const { data } = await files.createSignedUrl(storageKey, year)
  const url = data?.signedUrl ?? `/storage/v1/object/${bucket}/${storageKey}`
  return { url, storageKey, mimeType: stored.type, size: stored.size }
}
