type Entry<Value> = { key: string; value: Value; expiresAt: number }

export type TimedCache<Value> = {
  /** The values that are still good, by their keys. */
  read: (keys: string[]) => Promise<Map<string, Value>>
  write: (entries: Map<string, Value>) => Promise<void>
  /** Takes out what is too old. */
  purge: () => Promise<void>
}

const store = 'entries'

const answerOf = <T>(request: IDBRequest<T>): Promise<T> =>
  new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

/** A database of the browser that forgets. Without one nothing is kept, and everything goes on. */
export function createTimedCache<Value>(name: string, lifetime: number): TimedCache<Value> {
  let opening: Promise<IDBDatabase> | undefined

  function open(): Promise<IDBDatabase> {
    opening ??= new Promise<IDBDatabase>((resolve, reject) => {
      const request = indexedDB.open(name, 1)
      request.onupgradeneeded = () => {
        request.result.createObjectStore(store, { keyPath: 'key' }).createIndex('expiresAt', 'expiresAt')
      }
      request.onerror = () => reject(request.error)
      request.onsuccess = () => {
        const database = request.result
        // Signing out deletes it, and must not wait for this page.
        database.onversionchange = () => {
          opening = undefined
          database.close()
        }
        resolve(database)
      }
    }).catch((error: unknown) => {
      opening = undefined
      throw error
    })
    return opening
  }

  async function attempt<T>(work: (database: IDBDatabase) => Promise<T>, otherwise: T): Promise<T> {
    try {
      return await work(await open())
    } catch (error) {
      console.warn(`[${name}]`, error)
      return otherwise
    }
  }

  return {
    read: (keys) =>
      attempt(async (database) => {
        const entries = database.transaction(store).objectStore(store)
        const found = await Promise.all(
          keys.map((key): Promise<Entry<Value> | undefined> => answerOf(entries.get(key))),
        )
        const good = found.filter((entry) => entry !== undefined && entry.expiresAt > Date.now())
        return new Map(good.map((entry) => [entry!.key, entry!.value]))
      }, new Map<string, Value>()),
    write: (values) =>
      attempt(async (database) => {
        const transaction = database.transaction(store, 'readwrite')
        const expiresAt = Date.now() + lifetime
        for (const [key, value] of values) transaction.objectStore(store).put({ key, value, expiresAt })
        await new Promise<void>((resolve, reject) => {
          transaction.oncomplete = () => resolve()
          transaction.onabort = () => reject(transaction.error)
        })
      }, undefined),
    purge: () =>
      attempt(async (database) => {
        const entries = database.transaction(store, 'readwrite').objectStore(store)
        const old = await answerOf(entries.index('expiresAt').getAllKeys(IDBKeyRange.upperBound(Date.now())))
        for (const key of old) entries.delete(key)
      }, undefined),
  }
}
