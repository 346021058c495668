import { backendClient } from '~/packages/db/backendClient'
import { createTimedCache } from './timedCache'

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

/**
 * Addresses of stored files by their keys: what the browser holds, and one request for all others. When that fails, the
 * known ones are still good. A design opens the files in it to whoever may open the design.
 */
export async function resolveStorageKeys(
  storageKeys: string[],
  bucket = 'assets',
  designId?: string,
): Promise<Record<string, string>> {
  const keys = [...new Set(storageKeys)]
  if (keys.length === 0) return {}
  const known = await readCachedSignedUrls(keys, bucket)
  const missing = keys.filter((key) => !known[key])
  if (missing.length === 0) return known
  const body = { storage_keys: missing, bucket, design_id: designId }
  const { data, error } = await backendClient.functions.invoke<{ urls?: Record<string, string> }>(
    'generate-signed-urls-batch',
    { body },
  )
  if (error) console.warn('Failed to resolve storage keys:', error)
  const signed = data?.urls ?? {}
  // Those that ended since make room for the new ones.
  if (Object.keys(signed).length > 0) void writeCachedSignedUrls(signed, bucket).then(purgeExpiredSignedUrls)
  return { ...known, ...signed }
}
