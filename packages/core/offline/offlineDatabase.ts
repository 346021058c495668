import type { Database } from '~/packages/db/database.types'
import type { QueuedWrite } from './queuedWrite'

/** Who made a queued row, and where: it is replayed and shown for this person only. */
export type Origin = { tenantId: string; userId: string }

export type OfflineUploadItem = Origin & {
  id: string
  bucket: string
  path: string
  blob: Blob
  contentType: string
  upsert: boolean
  /** The record that it belongs to, where something waits for that. */
  of?: string
  createdAt: number
  attempts: number
  lastError?: string
  deadLetter?: 1
}

/** What an editor has not saved yet, in the form in which it keeps its documents. */
export type OfflineDocument = Origin & {
  id: string
  editorType: string
  dirty: boolean
  updatedAt: number
  /** The opening that wrote it, and the stored version that it goes on from. */
  session: string
  basedOn: number | null
  content: unknown
  /** What an editor has to know beside it to open without a connection. */
  row?: unknown
  /** What was written together with others, of it what had not been sent, and all of it where it is to be gone on with here. */
  shared?: { log: string; unsent?: Uint8Array; whole?: Uint8Array }
}

export type UsageEvent = Database['public']['Tables']['usage_events']['Insert']

export type OfflineUsageItem = Origin & {
  id: string
  createdAt: number
  /** The row to insert. */
  params: UsageEvent
  attempts?: number
}

export type OfflineSnapshot = {
  /** A name, a colon and what it is of: the workspace, or one of its channels or mails. */
  id: string
  userId: string
  /** Absent in those of earlier releases. */
  tenantId?: string
  queryKey?: readonly unknown[]
  data: unknown
  bytes: number
  createdAt: number
  expiresAt: number
}

export type OfflineRows = {
  mutations: QueuedWrite
  uploads: OfflineUploadItem
  documents: OfflineDocument
  usage: OfflineUsageItem
  snapshots: OfflineSnapshot
}
export type OfflineStoreName = keyof OfflineRows

/** Indexes of each store; those of version 1 stay as they are. */
const firstStores = {
  mutations: [['tenantId', 'resource', 'createdAt'], 'createdAt', 'deadLetter'],
  uploads: [['tenantId', 'bucket', 'createdAt'], 'createdAt', 'deadLetter'],
  documents: [['tenantId', 'editorType'], 'dirty', 'updatedAt'],
  usage: [['tenantId', 'createdAt'], 'createdAt'],
}
export const offlineStores: OfflineStoreName[] = ['mutations', 'uploads', 'documents', 'usage', 'snapshots']

function upgrade(database: IDBDatabase, from: number): void {
  const create = (name: string, indexes: (string | string[])[]) => {
    const store = database.createObjectStore(name, { keyPath: 'id' })
    for (const path of indexes) store.createIndex([path].flat().join('+'), path)
  }
  if (from < 1) for (const [name, indexes] of Object.entries(firstStores)) create(name, indexes)
  if (from < 2) create('snapshots', ['expiresAt'])
}

let opening: Promise<IDBDatabase> | undefined

/** The browser's database for work without a connection, opened once a page. */
export function openOfflineDatabase(): Promise<IDBDatabase> {
  opening ??= new Promise<IDBDatabase>((resolve, reject) => {
    const request = indexedDB.open('zorvex-offline', 2)
    request.onupgradeneeded = ({ oldVersion }) => upgrade(request.result, oldVersion)
    request.onerror = () => reject(request.error)
    request.onsuccess = () => {
      const database = request.result
      const forget = () => (opening = undefined)
      database.onclose = forget
      // A tab of a later release waits for this.
      database.onversionchange = () => {
        forget()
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

type Stores = { [Name in OfflineStoreName]: IDBObjectStore }

/** Changes several stores at once, or none of them. */
export async function changeOffline(names: OfflineStoreName[], change: (stores: Stores) => void): Promise<void> {
  const database = await openOfflineDatabase()
  const transaction = database.transaction(names, 'readwrite')
  const stores = Object.fromEntries(names.map((name) => [name, transaction.objectStore(name)])) as Stores
  change(stores)
  await new Promise<void>((resolve, reject) => {
    transaction.oncomplete = () => resolve()
    transaction.onabort = transaction.onerror = () => reject(transaction.error)
  })
}

export async function readOffline<Name extends OfflineStoreName>(name: Name): Promise<OfflineRows[Name][]> {
  const database = await openOfflineDatabase()
  const request: IDBRequest<OfflineRows[Name][]> = database.transaction(name).objectStore(name).getAll()
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
}

/** One row, where all of them would be much to read. */
export async function findOffline<Name extends OfflineStoreName>(
  name: Name,
  id: string,
): Promise<OfflineRows[Name] | undefined> {
  const database = await openOfflineDatabase()
  const request: IDBRequest<OfflineRows[Name] | undefined> = database.transaction(name).objectStore(name).get(id)
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
}
