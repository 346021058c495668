/** What is known of a recording while it is made, so that another page can go on with it. */
export type KeptRecording<About> = { id: string; savedAt: number; about: About }

const name = 'zorvex-recordings'

let opening: Promise<IDBDatabase> | undefined

function open(): Promise<IDBDatabase> {
  opening ??= new Promise((resolve, reject) => {
    const request = indexedDB.open(name, 1)
    request.addEventListener('upgradeneeded', () => {
      request.result.createObjectStore('recordings', { keyPath: 'id' })
      request.result.createObjectStore('pieces', { keyPath: ['id', 'place'] })
    })
    request.addEventListener('success', () => resolve(request.result))
    request.addEventListener('error', () => {
      opening = undefined
      reject(request.error ?? new Error('The browser keeps nothing here'))
    })
  })
  return opening
}

async function ask<Answer>(
  store: 'recordings' | 'pieces',
  mode: IDBTransactionMode,
  work: (store: IDBObjectStore) => IDBRequest<Answer>,
): Promise<Answer> {
  const database = await open()
  return new Promise((resolve, reject) => {
    const transaction = database.transaction(store, mode)
    const request = work(transaction.objectStore(store))
    transaction.addEventListener('complete', () => resolve(request.result))
    transaction.addEventListener('abort', () => reject(transaction.error ?? new Error('The browser has no room left')))
  })
}

const piecesOf = (id: string) => IDBKeyRange.bound([id, 0], [id, Infinity])

/** Recordings in this browser that are not stored yet. They outlive the page, and the browser itself. */
export const keptRecordings = {
  write: <About>(id: string, about: About) =>
    ask('recordings', 'readwrite', (store) => store.put({ id, savedAt: Date.now(), about })),
  /** Answers the piece as it lies on disk. */
  async addPiece(id: string, place: number, piece: Blob): Promise<Blob> {
    await ask('pieces', 'readwrite', (store) => store.put({ id, place, piece }))
    const kept: { piece: Blob } | undefined = await ask('pieces', 'readonly', (store) => store.get([id, place]))
    return kept?.piece ?? piece
  },
  async read(id: string): Promise<Blob | undefined> {
    const pieces: { piece: Blob }[] = await ask('pieces', 'readonly', (store) => store.getAll(piecesOf(id)))
    const [first] = pieces
    return (
      first &&
      new Blob(
        pieces.map(({ piece }) => piece),
        { type: first.piece.type.split(';')[0] },
      )
    )
  },
  has: async (id: string): Promise<boolean> => (await ask('recordings', 'readonly', (store) => store.count(id))) > 0,
  list: <About>(): Promise<KeptRecording<About>[]> => ask('recordings', 'readonly', (store) => store.getAll()),
  async forget(id: string): Promise<void> {
    await ask('pieces', 'readwrite', (store) => store.delete(piecesOf(id)))
    await ask('recordings', 'readwrite', (store) => store.delete(id))
  },
}
