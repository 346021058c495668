import { StorageApiError } from '@supabase/supabase-js'
import { backendClient } from '~/packages/db/backendClient'
import { errorMessageOf } from '~/packages/db/backendError'
import { changeOffline, type OfflineUploadItem, readOffline } from './offlineDatabase'
import { onlineMonitor } from './onlineMonitor'
import { tellQueueChange } from './queueChanges'
import { createTimeOrderedId } from './timeOrderedId'
import { isOwn } from './writeQueue'

const mostAttempts = 8

/** Before the next upload, after the given number of failed tries. */
export const pauseAfter = (attempts: number): number => Math.min(1000 * 2 ** (attempts - 1), 30_000)

export async function queuedUploads(): Promise<OfflineUploadItem[]> {
  return (await readOffline('uploads')).filter(isOwn).sort((a, b) => a.createdAt - b.createdAt)
}

export async function keepUpload(item: OfflineUploadItem): Promise<void> {
  await changeOffline(['uploads'], ({ uploads }) => uploads.put(item))
  tellQueueChange()
}

type NewUpload = Omit<OfflineUploadItem, 'id' | 'createdAt' | 'attempts' | 'lastError' | 'deadLetter'>

export async function queueUpload(upload: NewUpload): Promise<void> {
  await keepUpload({ ...upload, id: createTimeOrderedId(), createdAt: Date.now(), attempts: 0 })
}

export async function removeUpload(id: string, news?: 'sent'): Promise<void> {
  await changeOffline(['uploads'], ({ uploads }) => uploads.delete(id))
  tellQueueChange(news)
}

export async function retryUpload(item: OfflineUploadItem): Promise<void> {
  const { deadLetter: _1, lastError: _2, ...again } = item
  await keepUpload({ ...again, attempts: 0 })
  await replayQueuedUploads()
}

/** Why the upload failed; undefined when the file is where it belongs. */
async function sendUpload({ bucket, path, blob, contentType, upsert, attempts }: OfflineUploadItem) {
  const { error } = await backendClient.storage.from(bucket).upload(path, blob, { contentType, upsert })
  // The answer to an earlier try was lost: the file lies there already.
  const hasArrived = error?.statusCode === '409' && attempts > 0
  return hasArrived ? undefined : error?.message
}

let isRunning = false

export async function replayQueuedUploads(): Promise<void> {
  if (isRunning || !onlineMonitor.online) return
  isRunning = true
  try {
    for (const item of await queuedUploads()) {
      if (!onlineMonitor.online) return
      if (item.deadLetter) continue
      // Counted before it is sent: the page may be closed while the file is on its way.
      const tried = { ...item, attempts: item.attempts + 1 }
      await keepUpload(tried)
      const problem = await sendUpload(item).catch((error: unknown) => errorMessageOf(error))
      if (problem === undefined) {
        await removeUpload(item.id, 'sent')
        continue
      }
      const isOver = tried.attempts >= mostAttempts
      await keepUpload({ ...tried, lastError: problem, ...(isOver && { deadLetter: 1 }) })
      if (!isOver) await new Promise((resolve) => setTimeout(resolve, pauseAfter(tried.attempts)))
    }
  } finally {
    isRunning = false
  }
}

/** A body that can be kept; undefined for streams and forms. */
export function blobOf(body: unknown, type?: string): Blob | undefined {
  if (body instanceof Blob) return body
  if (typeof body === 'string') return new Blob([body], { type: type ?? 'text/plain' })
  if (body instanceof ArrayBuffer) return new Blob([body], { type })
  if (!ArrayBuffer.isView(body)) return undefined
  return new Blob([new Uint8Array(body.buffer, body.byteOffset, body.byteLength).slice()], { type })
}

type Owner = { getTenantId?: () => string | null; getUserId?: () => string | null }

let isInstalled = false

/** From now on every upload to the storage waits in the browser while there is no connection. */
export function installOfflineUploadQueue({ getTenantId = () => null, getUserId = () => null }: Owner = {}): void {
  const { storage } = backendClient
  if (isInstalled) return
  isInstalled = true
  const open = storage.from.bind(storage)
  storage.from = (bucket) => {
    const files = open(bucket)
    const upload = files.upload.bind(files)
    files.upload = async (path, body, options) => {
      const blob = onlineMonitor.online ? undefined : blobOf(body, options?.contentType)
      if (!blob) return upload(path, body, options)
      const owner = { tenantId: getTenantId() ?? '', userId: getUserId() ?? '' }
      const contentType = options?.contentType ?? blob.type
      try {
        await queueUpload({ bucket, path, blob, contentType, upsert: options?.upsert ?? false, ...owner })
        return { data: { id: path, path, fullPath: `${bucket}/${path}` }, error: null }
      } catch (error) {
        return { data: null, error: new StorageApiError(errorMessageOf(error), 0, 'offline') }
      }
    }
    return files
  }
}
