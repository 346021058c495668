/** A file that waits for the editor, which opens at an address of its own. There is one at most. */
export type PendingImport = {
  id: 'pending-import'
  name: string
  type: string
  size: number
  data: ArrayBuffer
  /** Who reads it: "pdf", "svg", "image". */
  importType: string
  timestamp: number
}

/** One of those that are emptied when somebody signs out. */
const database = 'design-studio-files'
const store = 'imports'
const id = 'pending-import'

const settled = <Result>(request: IDBRequest<Result>) =>
  new Promise<Result>((resolve, reject) => {
    request.addEventListener('success', () => resolve(request.result))
    request.addEventListener('error', () => reject(request.error ?? new Error('The browser refused')))
  })

async function inStore<Result>(mode: IDBTransactionMode, work: (files: IDBObjectStore) => IDBRequest<Result>) {
  const opening = indexedDB.open(database, 1)
  opening.addEventListener('upgradeneeded', () => opening.result.createObjectStore(store, { keyPath: 'id' }))
  const opened = await settled(opening)
  try {
    const transaction = opened.transaction(store, mode)
    const result = await settled(work(transaction.objectStore(store)))
    // A full disk shows only at the very end.
    if (mode === 'readwrite') {
      await new Promise((resolve, reject) => {
        transaction.addEventListener('complete', resolve)
        transaction.addEventListener('abort', () => reject(transaction.error ?? new Error('The browser refused')))
      })
    }
    return result
  } finally {
    opened.close()
  }
}

/** Keeps a file for whoever imports it, in place of an earlier one; false where the browser has no room for it. */
export async function storePendingImport(file: Omit<PendingImport, 'id' | 'timestamp'>): Promise<boolean> {
  try {
    await inStore('readwrite', (files) => files.put({ ...file, id, timestamp: Date.now() } satisfies PendingImport))
    return true
  } catch (error) {
    console.warn('Failed to store import data:', error)
    return false
  }
}

export async function storeImportFile(file: File, importType: string): Promise<boolean> {
  try {
    const { name, type, size } = file
    return await storePendingImport({ name, type, size, importType, data: await file.arrayBuffer() })
  } catch (error) {
    console.warn('Failed to store import file:', error)
    return false
  }
}

export const readPendingImport = (): Promise<PendingImport | undefined> => inStore('readonly', (files) => files.get(id))

export const removePendingImport = (): Promise<undefined> => inStore('readwrite', (files) => files.delete(id))
