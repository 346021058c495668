/*
 * Turns queued writes and uploads into one list of Change objects. Each carries its own retry,
 * discard and putBack bound to the right queue, so the list that shows them need not tell the two
 * apart.
 */
import type { OfflineUploadItem } from '~/packages/core/offline/offlineDatabase'
import type { QueuedWrite, Refusal } from '~/packages/core/offline/queuedWrite'
import { keepUpload, removeUpload, retryUpload } from '~/packages/core/offline/uploadQueue'
import { keepWrite, removeWrite, retryWrite } from '~/packages/core/offline/writeQueue'

/** A queued write or file, as a person sees it. */
export type Change = {
  id: string
  label: string
  kind: 'write' | 'file'
  time: Date
  isRefused: boolean
  refusal?: Refusal
  /** What the person wrote, where a colleague has written something else. */
  words?: string
  retry: () => Promise<void>
  discard: () => Promise<void>
  putBack: () => Promise<void>
}

/**
 * Leaves out strings that are wholly a UUID or an ISO date, with or without a time, as nobody
 * would recognise them as their own words. The pattern is anchored, so a sentence that merely
 * contains a date is kept.
 */
const isWritten = (value: unknown): value is string =>
  typeof value === 'string' && !/^([\da-f]{8}-[\da-f-]{27}|\d{4}-\d\d-\d\d(T.*)?)$/i.test(value)

/** The texts of a change that would replace those of somebody else. */
function wordsOf(write: QueuedWrite): string | undefined {
  // Only an update refused as 'changed' competes with somebody else's version. If none of its
  // values is a text the result is an empty string, which the row hides just like undefined.
  if (write.kind !== 'update' || write.refusal !== 'changed') return undefined
  return Object.values(write.values).filter(isWritten).join('\n')
}

export function changesOf(writes: QueuedWrite[], uploads: OfflineUploadItem[]): Change[] {
  return [
    ...writes.map((write): Change => ({
      id: write.id,
      label: write.label,
      kind: 'write',
      time: new Date(write.createdAt),
      isRefused: write.deadLetter === 1,
      refusal: write.refusal,
      words: wordsOf(write),
      retry: () => retryWrite(write),
      discard: () => removeWrite(write.id),
      // Takes the whole write, since after discard the id alone could not restore it.
      putBack: () => keepWrite(write),
    })),
    ...uploads.map((upload): Change => ({
      id: upload.id,
      label: upload.path.split('/').at(-1) ?? upload.path,
      kind: 'file',
      time: new Date(upload.createdAt),
      isRefused: upload.deadLetter === 1,
      // Uploads set no refusal, so a refused file shows the reason about several tries.
      retry: () => retryUpload(upload),
      discard: () => removeUpload(upload.id),
      putBack: () => keepUpload(upload),
    })),
  ]
}
