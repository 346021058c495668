export type StoredThumbnail = { id: string; dataUrl: string; updatedAt: number }

const [database, store] = ['zorvex-film-pictures', 'pictures']
/** So many pictures are there at the next start. */
export const mostStored = 200

const answerOf = <T>(request: IDBRequest<T>): Promise<T> =>
  new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error ?? new Error('The pictures could not be read'))
  })

/** Opens it for one piece of work, so that nothing holds it when somebody signs out. */
async function withStore<T>(mode: IDBTransactionMode, work: (pictures: IDBObjectStore) => Promise<T>): Promise<T> {
  const opening = indexedDB.open(database, 1)
  opening.onupgradeneeded = () => opening.result.createObjectStore(store, { keyPath: 'id' })
  const opened = await answerOf(opening)
  try {
    return await work(opened.transaction(store, mode).objectStore(store))
  } finally {
    opened.close()
  }
}

export const readStoredThumbnail = (id: string): Promise<StoredThumbnail | undefined> =>
  withStore('readonly', (pictures) => answerOf<StoredThumbnail | undefined>(pictures.get(id)))

export const writeStoredThumbnail = (thumbnail: StoredThumbnail): Promise<unknown> =>
  withStore('readwrite', (pictures) => answerOf(pictures.put(thumbnail)))

type Hearing = (id: string) => void
const hearing = new Set<Hearing>()

/** Tells whoever shows such pictures when one no longer belongs to its film. */
export const onThumbnailForgotten = (hear: Hearing): void => void hearing.add(hear)

export async function forgetThumbnail(id: string): Promise<void> {
  for (const hear of hearing) hear(id)
  await withStore('readwrite', (pictures) => answerOf(pictures.delete(id)))
}

/** Those above the limit that were stored first. */
export const oldestAbove = (all: StoredThumbnail[], limit: number): StoredThumbnail[] =>
  limit <= 0
    ? []
    : all.toSorted((one, other) => one.updatedAt - other.updatedAt).slice(0, Math.max(0, all.length - limit))

/** Drops what is too much, within one transaction. */
export async function pruneThumbnailStore(limit: number): Promise<void> {
  if (limit <= 0) return
  await withStore('readwrite', async (pictures) => {
    const all = await answerOf<StoredThumbnail[]>(pictures.getAll())
    for (const { id } of oldestAbove(all, limit)) pictures.delete(id)
  })
}
