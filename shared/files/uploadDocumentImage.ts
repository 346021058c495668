import { compressImageForUpload } from '~/packages/core/files/compressImageForUpload'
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

/** Stores a picture for a document of this workspace and answers its address. Large photos are made smaller first, unless it is finished. */
export async function uploadDocumentImage(
  file: File,
  workspaceId: string,
  { isFinished = false }: { isFinished?: boolean } = {},
): Promise<string> {
  const { data } = await backendClient.auth.getSession()
  if (!data.session) throw new Error('Sign in to upload images')
  const smaller = isFinished ? null : await compressImageForUpload(file, { maxDimension: largest, quality: 0.85 })
  const picture = smaller?.file ?? file
  const contentType = picture.type || 'image/png'
  const path = `${workspaceId}/documents/${crypto.randomUUID()}.${pictureKinds[contentType] ?? 'png'}`
  const stored = await backendClient.storage
    .from(bucket)
    .upload(path, picture, { contentType, cacheControl: String(year) })
  if (stored.error) throw new Error(`Image upload failed: ${stored.error.message}`)
  return publicFileAddress(bucket, path)
}
