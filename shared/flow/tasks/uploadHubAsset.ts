import { backendClient } from '~/packages/db/backendClient'
import { backendAddress } from '~/packages/db/backendSettings'

const bucket = 'hub_assets'
export const hubAssetLimit = 100 * 1024 * 1024

async function store(file: File, storageKey: string, failure: string) {
  if (file.size > hubAssetLimit) {
    console.warn(`Upload rejected: file size ${file.size} exceeds limit ${hubAssetLimit}`)
    return null
  }
  if (!file.type) console.warn('Upload warning: file has no MIME type, proceeding with upload')
  const { error } = await backendClient.storage.from(bucket).upload(storageKey, file, { cacheControl: '31536000' })
  if (error) {
    console.error(failure, error)
    throw new Error(`Upload failed: ${error.message || 'unknown storage error'}`)
  }
  const url = `${backendAddress}/storage/v1/object/${bucket}/${storageKey}`
  return { url, storageKey, mimeType: file.type, size: file.size }
}

const endingOf = (name: string) => (name.includes('.') ? `.${name.split('.').pop()}` : '')

/** Stores a file below a place, which begins with the workspace. Null where it is too large. */
export const uploadHubAsset = (file: File, place: string) =>
  store(file, `${place}/${crypto.randomUUID()}${endingOf(file.name)}`, 'Upload error:')
