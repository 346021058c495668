import { forTab } from '~/packages/core/files/isHarmless'
import { queuedUploads } from '~/packages/core/offline/uploadQueue'

/** Files that wait in this browser, by their bucket and key. They keep their address for as long as the page is open. */
const addresses = new Map<string, string>()

/** Addresses of files that wait to be stored: this browser shows them from its own copy. */
export async function addressesOfWaiting(storageKeys: string[], bucket: string): Promise<Record<string, string>> {
  const wanted = new Set(storageKeys)
  const waiting = await queuedUploads().catch(() => [])
  return Object.fromEntries(
    waiting.flatMap(({ path, blob, bucket: place }) => {
      if (place !== bucket || !wanted.has(path)) return []
      const name = `${bucket}:${path}`
      const address = addresses.get(name) ?? URL.createObjectURL(blob.type.startsWith('image/') ? blob : forTab(blob))
      addresses.set(name, address)
      return [[path, address]]
    }),
  )
}
