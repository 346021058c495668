import { createTimedCache } from '~/packages/core/files/timedCache'
import type { LooksAnswer, LooksOrder, MediaLooks } from './mediaWorker'

const month = 30 * 24 * 3600_000
/** Pictures and waves for the timeline, by the keys of their files. */
type Looks = LooksAnswer['looks']
const frameCache = createTimedCache<Looks>('zorvex-film-frames', month)

/** Under which name each kind is kept. Another one forgets what was made before. */
const keptAs: Record<keyof MediaLooks, string> = { frames: 'frames', wave: 'levels' }

const asked = new Map<number, (looks: Looks) => void>()
let worker: Worker | undefined
let lastId = 0

function openWorker(): Worker {
  const opened = new Worker(new URL('./mediaWorker.ts', import.meta.url), { type: 'module' })
  opened.addEventListener('message', ({ data }: MessageEvent<LooksAnswer>) => {
    if (data.problem) console.warn('[videos] No pictures for the timeline:', data.problem)
    asked.get(data.id)?.(data.looks)
    asked.delete(data.id)
  })
  opened.addEventListener('error', () => {
    for (const answer of asked.values()) answer(undefined)
    asked.clear()
    worker = undefined
  })
  return opened
}

function readLooks(what: keyof MediaLooks, source: Blob | string): Promise<Looks> {
  worker ??= openWorker()
  const order: LooksOrder = { id: ++lastId, what, source }
  worker.postMessage(order)
  return new Promise((resolve) => asked.set(order.id, resolve))
}

/** What the timeline shows of a file: kept in this browser, or else made now. Null where nothing can be read in it. */
export async function mediaLooks<What extends keyof MediaLooks>(
  what: What,
  storageKey: string,
  sourceOf: () => Promise<Blob | string | undefined>,
): Promise<MediaLooks[What] | null> {
  const key = `${keptAs[what]}:${storageKey}`
  const known = (await frameCache.read([key])).get(key)
  if (known) return known as MediaLooks[What]
  const source = await sourceOf()
  if (!source) throw new Error('The file is not there yet')
  const looks = await readLooks(what, source)
  if (!looks) return null
  void frameCache.write(new Map([[key, looks]])).then(frameCache.purge)
  return looks as MediaLooks[What]
}
