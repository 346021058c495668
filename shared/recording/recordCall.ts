import { backendClient } from '~/packages/db/backendClient'
import { normalizeBackendError } from '~/packages/db/backendError'
import { holdRecording, isLost } from './holdRecording'
import { keptRecordings } from './keptRecordings'
import { recordSound } from './recordStream'
import { storeWhenOnline } from './storeWhenOnline'

/** A recorded call that the browser keeps until the backend has it. */
export type KeptCall = { callId: string; userId: string }

async function storeCall(callId: string, recorded?: Blob): Promise<void> {
  const file = recorded ?? (await keptRecordings.read(callId))
  if (file) {
    const { error, response } = await backendClient.functions.invoke(`call-recording?call=${callId}`, {
      headers: { 'content-type': file.type },
      body: file,
    })
    // What the backend refuses it has already, or never takes.
    if (error && response?.status !== 403 && response?.status !== 413) throw normalizeBackendError(error)
  }
  await keptRecordings.forget(callId)
}

const tell = (error: unknown) => console.warn('The recording of the call was not stored:', error)

/** Records a call, and stores it as soon as it is stopped. A page that is closed meanwhile loses two seconds at most. */
export function recordCall(kept: KeptCall, stream: MediaStream): () => void {
  const { callId } = kept
  const release = holdRecording(callId)
  let pieces = 0
  keptRecordings.write(callId, kept).catch(tell)
  const { stop } = recordSound(stream, {
    keep: (piece) => keptRecordings.addPiece(callId, pieces++, piece).catch(() => piece),
    onEnd: (recorded) =>
      void storeWhenOnline(() => storeCall(callId, recorded))
        .catch(tell)
        .finally(release),
  })
  return stop
}

/** Stores what a lost page has left behind. */
export async function storeLostCalls(userId: string): Promise<void> {
  for (const { id, about } of await keptRecordings.list<KeptCall | { userId: string }>()) {
    if (!('callId' in about) || about.userId !== userId || !(await isLost(id))) continue
    const release = holdRecording(id)
    await storeWhenOnline(() => storeCall(id))
      .catch(tell)
      .finally(release)
  }
}
