import { expect, it, vi } from 'vitest'
import type { QueuedWrite } from '~/packages/core/offline/queuedWrite'
import { queuedUploads, queueUpload, removeUpload } from '~/packages/core/offline/uploadQueue'
import { currentOrigin, queueWrite, replayQueuedWrites } from '~/packages/core/offline/writeQueue'
import { dropQueuedFile, isDraftWaiting, queuedFiles } from './queuedFiles'
import { queueMail } from './waitingMails'

const { kept, sent } = vi.hoisted(() => ({
  kept: { mutations: new Map<string, object>(), uploads: new Map<string, object>() },
  sent: [] as string[],
}))
vi.mock('~/packages/core/offline/offlineDatabase', () => {
  const storeOf = (rows: Map<string, object>) => ({
    put: (row: { id: string }) => rows.set(row.id, row),
    delete: (id: string) => rows.delete(id),
  })
  return {
    readOffline: async (name: keyof typeof kept) => [...kept[name].values()],
    changeOffline: async (_: string[], change: (stores: object) => void) =>
      change({ mutations: storeOf(kept.mutations), uploads: storeOf(kept.uploads) }),
  }
})
vi.mock('~/packages/core/offline/sendWrite', () => ({
  sendWrite: async (_: object, { label }: QueuedWrite) => {
    sent.push(label)
    return { outcome: 'sent' }
  },
}))

const queueFileOf = async (draftId: string, id: string) => {
  const content = { bucket: 'mail_assets', path: id, blob: new Blob(['Cone 6']), contentType: 'text/plain' }
  await queueUpload({ ...content, upsert: false, of: draftId, ...currentOrigin() })
  const row = { id, message_id: draftId, name: id, size_bytes: 6, storage_path: id }
  await queueWrite({ kind: 'insert', resource: 'mail_attachments', label: id, row })
}
const queueMailOf = (draftId: string) => {
  const mail = { to: ['bo@kiln.example'], cc: [], bcc: [], subject: `Mail ${draftId}`, bodyHtml: '' }
  const about = { asked: { id: draftId, workspaceId: 'w' }, files: [] }
  return queueMail({ ...mail, requestId: draftId, draftId, mailboxId: 'm' }, about)
}

it('sends a mail after its own files, and waits for no others', async () => {
  await queueFileOf('a', 'plan.txt')
  await queueMailOf('a')
  await queueMailOf('b')
  expect(await Promise.all(['a', 'b'].map(isDraftWaiting))).toEqual([true, false])
  // The row of the file has not gone yet.
  await replayQueuedWrites(true)
  expect(sent).toEqual([])
  await replayQueuedWrites()
  await replayQueuedWrites(true)
  expect(sent).toEqual(['plan.txt', 'Mail b'])
  for (const { id } of await queuedUploads()) await removeUpload(id)
  await replayQueuedWrites(true)
  expect(sent.at(-1)).toBe('Mail a')
})

it('keeps a file that was taken off its draft no longer', async () => {
  await queueFileOf('c', 'old.txt')
  await queueFileOf('c', 'new.txt')
  expect(await dropQueuedFile('old.txt')).toBe(true)
  expect((await queuedFiles('c')).map(({ name }) => name)).toEqual(['new.txt'])
  expect((await queuedUploads()).map(({ path }) => path)).toEqual(['new.txt'])
})
