import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { onQueueChange } from '~/packages/core/offline/queueChanges'
import { replayQueues } from '~/packages/core/offline/replayQueues'
import { queuedUploads, removeUpload } from '~/packages/core/offline/uploadQueue'
import { queuedWrites, removeWrite } from '~/packages/core/offline/writeQueue'
import type { ComposedFile } from '~/shared/writing/composer/composedMail'

/** The rows of a kind that wait in this browser. */
async function waitingRows(table: 'mail_messages' | 'mail_attachments') {
  const writes = await queuedWrites().catch(() => [])
  return writes.flatMap((write) =>
    write.kind === 'insert' && write.resource === table && !write.deadLetter ? [{ write, row: write.row }] : [],
  )
}

/** Files of a draft that were chosen without a connection, and wait in this browser. */
export async function queuedFiles(draftId: string): Promise<ComposedFile[]> {
  const rows = await waitingRows('mail_attachments')
  const own = rows.filter(({ row }) => row.message_id === draftId)
  return own.map(({ row: { id, name, size_bytes } }) => ({ id, name: String(name), size: Number(size_bytes) }))
}

/** Keeps a file no longer. False: it does not wait here. */
export async function dropQueuedFile(id: string): Promise<boolean> {
  const found = (await waitingRows('mail_attachments')).find(({ row }) => row.id === id)
  if (!found) return false
  await removeWrite(found.write.id)
  for (const upload of await queuedUploads()) if (upload.path === found.row.storage_path) await removeUpload(upload.id)
  return true
}

/** Whether a draft or one of its files has still to leave this browser. */
export async function isDraftWaiting(draftId: string): Promise<boolean> {
  const uploads = await queuedUploads().catch(() => [])
  if (uploads.some(({ of, deadLetter }) => of === draftId && !deadLetter)) return true
  const drafts = await waitingRows('mail_messages')
  return drafts.some(({ row }) => row.id === draftId) || (await queuedFiles(draftId)).length > 0
}

/** Once they are stored. A mail that goes ahead of them would be refused. Where the connection is lost again, it waits with them. */
export async function whenQueuedFilesAreStored(draftId: string): Promise<void> {
  if (!(await isDraftWaiting(draftId))) return
  await new Promise<void>((resolve) => {
    const look = async () => {
      if (onlineMonitor.online && (await isDraftWaiting(draftId))) return
      stops.forEach((stop) => stop())
      resolve()
    }
    const stops = [onQueueChange(() => void look()), onlineMonitor.subscribe(() => void look())]
    void replayQueues().then(look, look)
  })
}
