import type { QueryClient } from '@tanstack/react-query'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import type { RowWrite } from '~/packages/core/offline/queuedWrite'
import { createTimeOrderedId } from '~/packages/core/offline/timeOrderedId'
import { queuedUploads, queueUpload, removeUpload, replayQueuedUploads } from '~/packages/core/offline/uploadQueue'
import {
  currentOrigin,
  keepWrite,
  queuedWrites,
  queueWrite,
  removeWrite,
  retryWrite,
  writeRow,
} from '~/packages/core/offline/writeQueue'
import { backendClient } from '~/packages/db/backendClient'
import { errorMessageOf } from '~/packages/db/backendError'
import { showFailure } from '~/shared/notices/showFailure'
import { presentMembers } from '~/modules/chat/channels/presentMembers'
import { sendChatAck } from '~/modules/chat/live/chatAcks'
import { prepareFile } from '~/modules/chat/files/shrinkFiles'
import { detectBroadcastMentionTypes, mentionedGroups, mentionedPeople } from '~/modules/chat/services/messageBlocks'
import { findWrittenTimes } from '~/modules/chat/text/writtenTimes'
import {
  type Attachment,
  type ChatMessage,
  type Loaded,
  normalizeChatMessage,
  type SendState,
  type WrittenTime,
} from './chatMessage'
import { keepOwnPicture } from './ownPictures'
import { forgetSending, readUnfinished, rememberSending } from './unfinished'
import { changeShown, comingPage, type Place, placeKey, removeShown, showMessages } from './messagesData'

export type NewMessage = Place & {
  content: string
  files: File[]
  attachments?: Attachment[]
  /** The names in it were called where it was written. */
  isForwarded?: boolean
  /** The times in it, where somebody else wrote them by their own clock. */
  times?: WrittenTime[]
  /** When it comes back to whoever writes it. */
  remindAt?: Date
}

export function attachmentOf(file: File, userId: string): Attachment & { storage_key: string } {
  const id = crypto.randomUUID()
  const ending = /\.\w{1,8}$/.exec(file.name)?.[0] ?? ''
  const storage_key = `${userId}/chat/${id}${ending}`
  keepOwnPicture(storage_key, file)
  return { id, name: file.name, type: file.type || 'application/octet-stream', size: file.size, storage_key }
}

const bucket = 'assets'

/** Stores a file, or keeps it in this browser until there is a connection. */
async function store(file: File, path: string, userId: string, tenantId: string): Promise<void> {
  const later = () => queueUpload({ bucket, path, blob: file, contentType: file.type, upsert: false, userId, tenantId })
  if (!onlineMonitor.online) return later()
  const { error } = await backendClient.storage.from(bucket).upload(path, file, { contentType: file.type })
  if (!error || error.statusCode === '409') return
  // Kept also where it was refused: the person may try again.
  await later()
  if (!isNetworkFailure(error)) throw error
}

/** Stores the files of `own`, and gives back all attachments as they lie there by then. */
export async function storeFiles(
  all: Attachment[],
  own: Attachment[],
  files: File[],
  userId: string,
  tenantId: string,
) {
  const stored = await Promise.all(
    own.map(async (attachment, index) => {
      const file = files[index]
      if (!file || !attachment.storage_key) return attachment
      const ready = await prepareFile(file)
      await store(ready, attachment.storage_key, userId, tenantId)
      return { ...attachment, name: ready.name, type: ready.type || attachment.type, size: ready.size }
    }),
  )
  return all.map((one) => stored.find(({ id }) => id === one.id) ?? one)
}

/** A message under way: its row, and of the attachments those whose files are still here, in the order of the files. */
type Sending = { row: ReturnType<typeof rowOf>; own: Attachment[]; remindAt?: string }

const timeColumns = (times: WrittenTime[]) => ({
  event_timestamps: times,
  event_timestamp: times[0]?.timestamp ?? null,
  sender_timezone: times[0]?.timezone ?? null,
})

/** The times that a text names. "Tomorrow" counts from the moment at which it is sent. */
export const timeValues = (content: string, sentAt = Date.now()) =>
  timeColumns(findWrittenTimes(content, undefined, sentAt))

/** A text with whom and what it names; `called` are the words that call people. */
export function contentValues(content: string, called = content) {
  return {
    content,
    mentions: mentionedPeople(called),
    mentioned_groups: mentionedGroups(called),
    broadcast_mention_types: detectBroadcastMentionTypes(called),
    ...timeValues(content),
  }
}

export function rowOf(userId: string, draft: NewMessage, own: Attachment[]) {
  const content = draft.content.trim()
  return {
    id: createTimeOrderedId(),
    workspace_id: currentOrigin().tenantId,
    channel_id: draft.channelId,
    parent_id: draft.parentId ?? null,
    user_id: userId,
    attachments: [...(draft.attachments ?? []), ...own],
    ...contentValues(content, draft.isForwarded ? '' : content),
    ...(draft.times && timeColumns(draft.times)),
  }
}

/** What became of a message: it is stored, waits for a connection, or was refused. */
export type Outcome = 'sent' | 'waiting' | 'failed'

/**
 * Shows a message at once and stores it under the same id, so that it is one message however often it is sent. Without a
 * connection it waits in this browser, with its files.
 */
export async function sendMessage(
  queryClient: QueryClient,
  userId: string,
  draft: NewMessage,
): Promise<Outcome | undefined> {
  const own = draft.files.map((file) => attachmentOf(file, userId))
  const sending = { row: rowOf(userId, draft, own), own, remindAt: draft.remindAt?.toISOString() }
  rememberSending(sending.row.id, sending, draft.files)
  return alone(sending, () => deliver(queryClient, sending, draft.files))
}

/** Goes on with what was being sent when a page was closed. */
export async function finishSending(queryClient: QueryClient): Promise<void> {
  for (const { message, files } of await readUnfinished<Sending>()) {
    for (const [index, { storage_key = '' }] of message.own.entries()) {
      const file = files[index]
      if (file) keepOwnPicture(storage_key, file)
    }
    void alone(message, () => deliver(queryClient, message, files))
  }
}

/** A page that is sending a message keeps it from all others. */
async function alone({ row }: Sending, work: () => Promise<Outcome>): Promise<Outcome | undefined> {
  const name = `zorvex-chat-sending:${row.id}`
  if (!navigator.locks) return work()
  return navigator.locks.request(name, { ifAvailable: true }, async (lock) => (lock ? work() : undefined))
}

async function deliver(queryClient: QueryClient, { row, own, remindAt }: Sending, files: File[]): Promise<Outcome> {
  const { tenantId, userId } = currentOrigin()
  const shown: ChatMessage = { ...normalizeChatMessage(row), _state: 'sending' }
  const show = (state?: SendState) => changeShown(queryClient, shown, (now) => ({ ...now, _state: state }))
  await comingPage(queryClient, { channelId: row.channel_id, parentId: row.parent_id ?? undefined })
  showMessages(queryClient, [shown])

  /** Follows the message wherever that is. It has the same id, so that it is one reminder however often it is sent. */
  const remind = async (isWaiting: boolean) => {
    if (!remindAt) return
    const reminder = { id: row.id, workspace_id: row.workspace_id, message_id: row.id, remind_at: remindAt }
    const write: RowWrite = {
      kind: 'insert',
      resource: 'chat_message_reminders',
      label: row.content.slice(0, 60),
      row: reminder,
    }
    await (isWaiting ? queueWrite(write) : writeRow(write)).catch((error: unknown) => showFailure(error))
  }
  let write: RowWrite = { kind: 'insert', resource: 'chat_messages', label: row.content.slice(0, 60), row }
  let outcome: Outcome = 'sent'
  try {
    const attachments = await storeFiles(row.attachments, own, files, userId, tenantId)
    const isForPresent = onlineMonitor.online && row.broadcast_mention_types.includes('here')
    const present = isForPresent ? await presentMembers(row.channel_id, userId) : []
    write = { ...write, row: { ...row, attachments, mentions: [...new Set([...row.mentions, ...present])] } }
    const isWaiting = (await writeRow(write)) === 'queued'
    if (isWaiting) outcome = 'waiting'
    show(isWaiting ? 'waiting' : undefined)
    await remind(isWaiting)
    if (!isWaiting) sendChatAck(row.channel_id, 'message-sent', { message_id: row.id, parent_id: row.parent_id })
  } catch (error) {
    if (isNetworkFailure(error)) {
      await queueWrite(write)
      await remind(true)
      outcome = 'waiting'
      show('waiting')
    } else {
      // It stays until the person decides, also over a reload.
      const refused = { attempts: 1, deadLetter: 1 as const, lastError: errorMessageOf(error) }
      await keepWrite({ ...write, ...currentOrigin(), id: createTimeOrderedId(), createdAt: Date.now(), ...refused })
      outcome = 'failed'
      show('failed')
    }
  }
  forgetSending(row.id, own.length > 0)
  return outcome
}

const writeOf = async (messageId: string) =>
  (await queuedWrites()).find((write) => write.kind === 'insert' && write.row.id === messageId)

export async function sendAgain(queryClient: QueryClient, message: ChatMessage): Promise<void> {
  const write = await writeOf(message.id)
  if (!write) return
  changeShown(queryClient, message, (shown) => ({ ...shown, _state: 'sending' }))
  await replayQueuedUploads()
  await retryWrite(write)
  await showWaiting(queryClient, { channelId: message.channel_id, parentId: message.parent_id ?? undefined })
}

export async function giveUp(queryClient: QueryClient, message: ChatMessage): Promise<void> {
  const write = await writeOf(message.id)
  if (write) await removeWrite(write.id)
  const keys = message.attachments.map(({ storage_key }) => storage_key)
  for (const upload of await queuedUploads()) if (keys.includes(upload.path)) await removeUpload(upload.id)
  removeShown(queryClient, message)
}

/** Shows what still waits in this browser, also after a reload, and what has gone out since. */
export async function showWaiting(queryClient: QueryClient, place: Place): Promise<void> {
  const parentId = place.parentId ?? null
  const writes = (await queuedWrites()).filter(({ resource }) => resource === 'chat_messages')
  const waiting = writes.flatMap((write): ChatMessage[] => {
    if (write.kind !== 'insert') return []
    const { row, createdAt, deadLetter } = write
    if (row.channel_id !== place.channelId || (row.parent_id ?? null) !== parentId) return []
    const created_at = new Date(createdAt).toISOString()
    return [{ ...normalizeChatMessage({ ...row, created_at }), _state: deadLetter ? 'failed' : 'waiting' }]
  })
  showMessages(queryClient, waiting)
  const left = new Set(waiting.map(({ id }) => id))
  for (const message of queryClient.getQueryData<Loaded>(placeKey(place))?.messages ?? []) {
    const hasGone = (message._state === 'waiting' || message._state === 'failed') && !left.has(message.id)
    if (hasGone) changeShown(queryClient, message, (shown) => ({ ...shown, _state: undefined }))
  }
}
