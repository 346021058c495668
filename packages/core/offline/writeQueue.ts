import { backendClient } from '~/packages/db/backendClient'
import { getCurrentWorkspaceId } from '~/packages/core/workspace/currentWorkspace'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { changeOffline, type Origin, readOffline } from './offlineDatabase'
import { onlineMonitor } from './onlineMonitor'
import { tellQueueChange, type QueueNews } from './queueChanges'
import type { QueuedWrite, RowWrite } from './queuedWrite'
import { sendWrite, type SendResult } from './sendWrite'
import { createTimeOrderedId } from './timeOrderedId'

const mostAttempts = 10

/** The signed-in person and the workspace they work in. What another person left in this browser is none of theirs. */
export function currentOrigin(): Origin {
  return { userId: getOmnarSession()?.user_id ?? '', tenantId: getCurrentWorkspaceId() }
}

export function isOwn({ userId }: { userId: string }): boolean {
  return userId === currentOrigin().userId
}

/** The person's own queued writes, the oldest first, with those given up. */
export async function queuedWrites(): Promise<QueuedWrite[]> {
  return (await readOffline('mutations')).filter(isOwn).sort((a, b) => a.createdAt - b.createdAt)
}

/** Puts a write into the queue, or back into its place there. */
export async function keepWrite(write: QueuedWrite, news?: QueueNews): Promise<void> {
  await changeOffline(['mutations'], ({ mutations }) => mutations.put(write))
  tellQueueChange(news)
}

let latest = 0

/** Keeps a write until there is a connection. */
export async function queueWrite(write: RowWrite): Promise<void> {
  // Those of the same moment keep their order, too.
  latest = Math.max(Date.now(), latest + 1)
  const queued = { ...write, ...currentOrigin(), id: createTimeOrderedId(), createdAt: latest, attempts: 0 }
  await keepWrite(queued, 'queued')
}

/** Takes a write out of the queue: it was sent, or the person gives it up. */
export async function removeWrite(id: string, news?: 'sent'): Promise<void> {
  await changeOffline(['mutations'], ({ mutations }) => mutations.delete(id))
  tellQueueChange(news)
}

/** Sends a write that was given up once more, now over whatever stands there. */
export async function retryWrite(write: QueuedWrite): Promise<void> {
  const { deadLetter: _1, refusal: _2, lastError: _3, ...again } = write
  await keepWrite({ ...again, attempts: 0, ...(again.kind === 'update' && { replaced: {} }) })
  await replayQueuedWrites(write.kind === 'function')
}

/** The names of what a write was refused for before the database was asked, or without a word of it. */
const codes = { forbidden: '42501', changed: 'changed', gone: 'gone', invalid: undefined }

function rowIdOf(write: RowWrite): string {
  if ('madeId' in write) return write.madeId
  return write.kind === 'insert' ? write.row.id : write.key.value
}

/** Whether a write to these rows has to wait: there is no connection, or earlier writes to them wait already. */
export async function mustWait(resource: string, ids: string[]): Promise<boolean> {
  if (!onlineMonitor.online) return true
  const waiting = await queuedWrites().catch(() => [])
  return waiting.some((write) => !write.deadLetter && write.resource === resource && ids.includes(rowIdOf(write)))
}

/**
 * Writes a row now, or keeps the write until there is a connection. Throws when it is refused.
 * Only what can be sent twice without harm may be written this way.
 */
export async function writeRow(write: RowWrite): Promise<'sent' | 'queued'> {
  if (!(await mustWait(write.resource, [rowIdOf(write)]))) {
    const result = await sendWrite(backendClient, write)
    if (result.outcome === 'sent') return 'sent'
    if (result.outcome === 'refused')
      throw Object.assign(new Error(result.message), { code: result.code ?? codes[result.refusal] })
    if (!result.isUnreachable) throw new Error(result.message)
  }
  await queueWrite(write)
  return 'queued'
}

function afterTry(write: QueuedWrite, result: SendResult): QueuedWrite | undefined {
  if (result.outcome === 'sent') return undefined
  const attempts = write.attempts + 1
  const tried = { ...write, attempts, lastError: result.message }
  if (result.outcome === 'refused') return { ...tried, deadLetter: 1, refusal: result.refusal }
  return attempts >= mostAttempts ? { ...tried, deadLetter: 1 } : tried
}

/**
 * Sends what waits, in its order; of functions and all else one at a time. Stops where the server does not answer: later writes may
 * build on earlier ones.
 */
export async function replayQueuedWrites(areFunctions = false): Promise<void> {
  const files = areFunctions ? (await readOffline('uploads')).filter((file) => isOwn(file) && !file.deadLetter) : []
  // A mail that went ahead of its files would be refused for good.
  const isAhead = (write: QueuedWrite) =>
    write.kind === 'function' && files.some(({ of }) => write.after === undefined || of === write.after)
  for (const write of await queuedWrites()) {
    if (!onlineMonitor.online) return
    if (write.deadLetter) continue
    const isFunction = write.kind === 'function'
    // What was written before a function has to be there.
    if (areFunctions && !isFunction) return
    if (isFunction !== areFunctions || isAhead(write)) continue
    const result = await sendWrite(backendClient, write)
    if (result.outcome === 'later' && result.isUnreachable) return
    const left = afterTry(write, result)
    if (left) await keepWrite(left)
    else await removeWrite(write.id, 'sent')
    if (result.outcome === 'later') return
  }
}
