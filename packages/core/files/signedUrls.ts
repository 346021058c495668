import { backendClient } from '~/packages/db/backendClient'
import { errorMessageOf, httpStatusOf } from '~/packages/db/backendError'
import { createTimedCache } from './timedCache'
import { addressesOfWaiting } from './waitingFiles'

/** The backend signs links for a week; what is kept must end well before that. */
const lifetime = 3 * 24 * 3600_000
const cache = createTimedCache<string>('zorvex-signed-urls', lifetime)

const cacheKey = (storageKey: string, bucket: string) => `${bucket}:${storageKey}`

/** Links that this browser holds already, by the keys of their files. */
export async function readCachedSignedUrls(storageKeys: string[], bucket = 'assets'): Promise<Record<string, string>> {
  const known = await cache.read(storageKeys.map((key) => cacheKey(key, bucket)))
  return Object.fromEntries(
    storageKeys.flatMap((key) => {
      const url = known.get(cacheKey(key, bucket))
      return url ? [[key, url]] : []
    }),
  )
}

export async function writeCachedSignedUrls(urls: Record<string, string>, bucket = 'assets'): Promise<void> {
  await cache.write(new Map(Object.entries(urls).map(([key, url]) => [cacheKey(key, bucket), url])))
}

export const purgeExpiredSignedUrls = cache.purge

type SignedUrls = { urls: Record<string, string>; problem?: string }

const isNotFound = (error: unknown) => httpStatusOf(error) === 404 || /not.?found/i.test(errorMessageOf(error, ''))

/** A file that was stored a moment ago may not be known everywhere yet. */
async function signKeys(storage_keys: string[], bucket: string, design_id?: string): Promise<SignedUrls> {
  const body = { storage_keys, bucket, design_id }
  for (let tried = 0; ; tried++) {
    const { data, error } = await backendClient.functions.invoke<{ urls?: Record<string, string> }>(
      'generate-signed-urls-batch',
      { body },
    )
    if (!error) return { urls: data?.urls ?? {} }
    if (tried === 3 || !isNotFound(error.context ?? error)) {
      console.warn('Error batch fetching signed URLs:', error)
      return { urls: {}, problem: errorMessageOf(error, 'Failed to get signed URLs') }
    }
    await new Promise((resolve) => setTimeout(resolve, 400 * 2 ** tried))
  }
}

/**
 * Addresses of stored files by their keys: what the browser holds, and one request for all others. When that fails, the
 * known ones are still good. A design opens the files in it to whoever may open the design.
 */
export async function signedUrlsOf(storageKeys: string[], bucket = 'assets', designId?: string): Promise<SignedUrls> {
  const keys = [...new Set(storageKeys)]
  if (keys.length === 0) return { urls: {} }
  const kept = await readCachedSignedUrls(keys, bucket)
  const unknown = keys.filter((key) => !kept[key])
  const known = unknown.length > 0 ? { ...kept, ...(await addressesOfWaiting(unknown, bucket)) } : kept
  const missing = unknown.filter((key) => !known[key])
  if (missing.length === 0) return { urls: known }
  const { urls: signed, problem } = await signKeys(missing, bucket, designId)
  // Those that ended since make room for the new ones.
  if (Object.keys(signed).length > 0) void writeCachedSignedUrls(signed, bucket).then(purgeExpiredSignedUrls)
  return { urls: { ...known, ...signed }, problem }
}

export const resolveStorageKeys = async (
  storageKeys: string[],
  bucket?: string,
  designId?: string,
): Promise<Record<string, string>> => (await signedUrlsOf(storageKeys, bucket, designId)).urls
