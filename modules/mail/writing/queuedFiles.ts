import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { onQueueChange } from '~/packages/core/offline/queueChanges'
import { replayQueues } from '~/packages/core/offline/replayQueues'
import { queuedUploads } from '~/packages/core/offline/uploadQueue'
import { queuedWrites } from '~/packages/core/offline/writeQueue'
import type { ComposedFile } from '~/shared/writing/composer/composedMail'

/** Files of a draft that were chosen without a connection, and wait in this browser. */
export async function queuedFiles(draftId: string): Promise<ComposedFile[]> {
  const writes = await queuedWrites().catch(() => [])
  return writes.flatMap((write) => {
    const isOne = write.kind === 'insert' && write.resource === 'mail_attachments' && !write.deadLetter
    if (!isOne || write.row.message_id !== draftId) return []
    const { id, name, size_bytes } = write.row
    return [{ id, name: String(name), size: Number(size_bytes) }]
  })
}

async function isAnyWaiting(draftId: string): Promise<boolean> {
  const uploads = await queuedUploads().catch(() => [])
  const isUploading = uploads.some(({ bucket, deadLetter }) => bucket === 'mail_assets' && !deadLetter)
  return isUploading || (await queuedFiles(draftId)).length > 0
}

/** Once they are stored. A mail that goes ahead of them would be refused. Where the connection is lost again, it waits with them. */
export async function whenQueuedFilesAreStored(draftId: string): Promise<void> {
  if (!(await isAnyWaiting(draftId))) return
  await new Promise<void>((resolve) => {
    const look = async () => {
      if (onlineMonitor.online && (await isAnyWaiting(draftId))) return
      stops.forEach((stop) => stop())
      resolve()
    }
    const stops = [onQueueChange(() => void look()), onlineMonitor.subscribe(() => void look())]
    void replayQueues().then(look, look)
  })
}
