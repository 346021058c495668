import { dataUrlOf } from './dataUrlOf'
import { createTimedCache } from './timedCache'

const month = 30 * 24 * 3600_000
/** Larger ones are no thumbnails, and would fill the browser. */
const largest = 60_000
const cache = createTimedCache<string>('zorvex-image-cache', month)

/** Small pictures that this browser has shown before, as data URLs by the keys of their files. */
export const getCachedThumbnails = async (storageKeys: string[]): Promise<Record<string, string>> =>
  Object.fromEntries(await cache.read(storageKeys))

const seen = new Map<string, string>()
let writing: ReturnType<typeof setTimeout> | undefined

async function writeSeen() {
  const pictures = [...seen]
  seen.clear()
  const read = async ([key, url]: [string, string]): Promise<[string, string][]> => {
    // The browser has just shown it, and need not load it again.
    const answer = await fetch(url, { cache: 'force-cache' }).catch(() => undefined)
    const picture = answer?.ok ? await answer.blob() : undefined
    return picture && picture.size <= largest ? [[key, await dataUrlOf(picture)]] : []
  }
  const entries = (await Promise.all(pictures.map(read))).flat()
  if (entries.length > 0) await cache.write(new Map(entries))
  await cache.purge()
}

/** Keeps a small picture that is on screen, for the next time. A stored file never changes below its key. */
export function cacheThumbnail(storageKey: string, url: string): void {
  if (url.startsWith('data:')) return
  seen.set(storageKey, url)
  clearTimeout(writing)
  writing = setTimeout(() => void writeSeen(), 2000)
}
