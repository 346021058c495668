import { changeOffline, type OfflineUploadItem } from '~/packages/core/offline/offlineDatabase'
import { whileNobodyReplays } from '~/packages/core/offline/replayQueues'
import { createTimeOrderedId } from '~/packages/core/offline/timeOrderedId'
import { backendAddress, backendKey } from '~/packages/db/backendSettings'
import { backendClient } from '~/packages/db/backendClient'
import { validateSourceFile } from './sourceFiles'

export type SourceUpload = {
  /** That of the document. */
  id: string
  name: string
  folderId: string | null
  workspaceId: string
  startedAt: string
  status: 'waiting' | 'sending' | 'failed'
  /** From 0 to 1. */
  progress: number
}
export type RefusedFile = { name: string; reason: string }
type Place = {
  workspaceId: string
  userId: string
  folderId: string | null
  /** Whether customers may hear of new documents. */
  isForCustomers?: boolean
}
type Sent = SourceUpload & { file: File; userId: string; path: string }

const atOnce = 3

let items: Sent[] = []
let refused: RefusedFile[] = []
let shown: { uploads: SourceUpload[]; refused: RefusedFile[] } = { uploads: [], refused: [] }
const listeners = new Set<() => void>()

function tell(): void {
  shown = { uploads: items.map((item) => ({ ...item })), refused }
  for (const listener of listeners) listener()
}

const storageKey = (id: string) => `kb ${id}`

/** Sends one file, and says how far it is. The storage client cannot do that. */
async function send(item: Sent): Promise<void> {
  const { data } = await backendClient.auth.getSession()
  const request = new XMLHttpRequest()
  request.open('POST', `${backendAddress}/storage/v1/object/documents/${item.path}`)
  const type = item.file.type || 'application/octet-stream'
  const headers = { authorization: `Bearer ${data.session?.access_token}`, apikey: backendKey, 'content-type': type }
  for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
  request.upload.addEventListener('progress', ({ loaded, total }) => {
    item.progress = total > 0 ? loaded / total : 0
    tell()
  })
  await new Promise<void>((resolve, reject) => {
    // The answer to an earlier try may have been lost: then the file lies there already.
    request.addEventListener('load', () =>
      request.status < 300 || /409|Duplicate/.test(request.responseText)
        ? resolve()
        : reject(new Error(request.responseText)),
    )
    request.addEventListener('error', () => reject(new TypeError('Failed to fetch')))
    request.send(item.file)
  })
}

/**
 * Kept in the browser until it has arrived: after a reload it goes on with what waited for a connection. Nobody is told of a
 * queue, as the list itself shows how far the files are.
 */
async function keep({ id, file, path, workspaceId, userId }: Sent): Promise<void> {
  const item: OfflineUploadItem = {
    id: storageKey(id),
    bucket: 'documents',
    path,
    blob: file,
    contentType: file.type || 'application/octet-stream',
    upsert: false,
    tenantId: workspaceId,
    userId,
    createdAt: Date.now(),
    attempts: 1,
  }
  await changeOffline(['uploads'], ({ uploads }) => uploads.put(item)).catch(() => undefined)
}

const forget = ({ id }: Sent) =>
  changeOffline(['uploads'], ({ uploads }) => uploads.delete(storageKey(id))).catch(() => undefined)

async function work(): Promise<void> {
  for (let next = items.find(({ status }) => status === 'waiting'); next;) {
    const item = next
    item.status = 'sending'
    tell()
    try {
      await send(item)
      items = items.filter((one) => one !== item)
      await forget(item)
    } catch (error) {
      item.status = 'failed'
      // Without a connection it stays with what waits for one.
      if (!(error instanceof TypeError)) await forget(item)
      else items = items.filter((one) => one !== item)
    }
    tell()
    next = items.find(({ status }) => status === 'waiting')
  }
}

let isRunning = false
async function run(): Promise<void> {
  if (isRunning) return
  isRunning = true
  try {
    // What waits for a connection would send the same files again.
    await whileNobodyReplays(() => Promise.all(Array.from({ length: atOnce }, work)))
  } finally {
    isRunning = false
  }
  if (items.some(({ status }) => status === 'waiting')) void run()
}

async function begin(added: Sent[]): Promise<void> {
  items = [...items, ...added]
  tell()
  await Promise.all(added.map(keep))
  void run()
}

const newItem = (file: File, id: string, path: string, place: Place): Sent => ({
  id,
  name: file.name,
  file,
  path,
  ...place,
  startedAt: new Date().toISOString(),
  status: 'waiting',
  progress: 0,
})

export const sourceUploads = {
  subscribe(listener: () => void) {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  },
  current: () => shown,
  /** Lists the files at once and sends them, three at a time. What cannot be taken is named with its reason. */
  async add(files: File[], place: Place): Promise<void> {
    const checked = files.map((file) => ({ file, ...validateSourceFile(file) }))
    refused = checked.flatMap(({ file, error }) => (error ? [{ name: file.name, reason: error }] : []))
    tell()
    const added = checked
      .filter(({ valid }) => valid)
      .map(({ file }, index) => {
        // Files that come together stand in their own order.
        const id = createTimeOrderedId(Date.now() + index)
        return newItem(file, id, `${place.workspaceId}/${id}`, place)
      })
    if (added.length === 0) return
    const rows = added.map(({ id, file, workspaceId: workspace_id, folderId: folder_id }) => ({
      id,
      workspace_id,
      folder_id,
      entity_type: 'file',
      entity_id: id,
      status: 'placeholder',
      metadata: {
        title: file.name,
        mime_type: file.type,
        size: file.size,
        visibility: place.isForCustomers ? 'all' : 'internal',
      },
    }))
    await backendClient.from('rag_indexed_documents').insert(rows).throwOnError()
    await begin(added)
  },
  /** Puts another file in the place of one that is missing or damaged, unless it cannot be taken. */
  async replace(documentId: string, file: File, place: Place): Promise<boolean> {
    const { error } = validateSourceFile(file)
    refused = error ? [{ name: file.name, reason: error }] : []
    tell()
    const path = `${place.workspaceId}/${documentId}/${crypto.randomUUID()}`
    items = items.filter(({ id }) => id !== documentId)
    if (!error) await begin([newItem(file, documentId, path, place)])
    return !error
  },
  forgetRefused() {
    refused = []
    tell()
  },
}
