import { compressImageForUpload } from '~/packages/core/files/compressImageForUpload'
import { store, type OnProgress } from '~/packages/core/files/store'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { backendClient } from '~/packages/db/backendClient'
import { publicFileAddress } from '~/packages/db/publicFileAddress'

const bucket = 'document-images'
const year = 365 * 24 * 3600

/** The kinds of pictures that documents take, with the endings of their files. */
export const pictureKinds: Record<string, string | undefined> = {
  'image/png': 'png',
  'image/jpeg': 'jpg',
  'image/webp': 'webp',
  'image/gif': 'gif',
  'image/svg+xml': 'svg',
}

/** No page shows more. */
const largest = 2560

/**
 * Stores a picture for a document of this workspace and answers its address. Large photos are made smaller first, unless it is
 * finished. Without a connection it waits in this browser.
 */
export async function uploadDocumentImage(
  file: File,
  workspaceId: string,
  { isFinished = false, onProgress }: { isFinished?: boolean; onProgress?: OnProgress } = {},
): Promise<string> {
  const { data } = await backendClient.auth.getSession()
  if (!data.session) throw new Error('Sign in to upload images')
  const smaller = isFinished ? null : await compressImageForUpload(file, { maxDimension: largest, quality: 0.85 })
  const picture = smaller?.file ?? file
  const contentType = picture.type || 'image/png'
  const path = `${workspaceId}/documents/${crypto.randomUUID()}.${pictureKinds[contentType] ?? 'png'}`
  if (onProgress && onlineMonitor.online) {
    await store(path, new Blob([picture], { type: contentType }), bucket, onProgress)
    return publicFileAddress(bucket, path)
  }
  const stored = await backendClient.storage
    .from(bucket)
    .upload(path, picture, { contentType, cacheControl: String(year) })
  if (stored.error) throw new Error(`Image upload failed: ${stored.error.message}`)
  return publicFileAddress(bucket, path)
}
