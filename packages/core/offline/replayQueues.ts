import { queuedUploads, replayQueuedUploads } from './uploadQueue'
import { onlineMonitor } from './onlineMonitor'
import { replayUsageEvents } from './usageEvents'
import { queuedWrites, replayQueuedWrites } from './writeQueue'

const nextTry = 30_000
let timer: ReturnType<typeof setTimeout> | undefined

const isWaiting = ({ deadLetter }: { deadLetter?: 1 }) => !deadLetter

/** How many of the person's own changes wait to be sent, and how many were given up. */
export async function countQueued(): Promise<{ pending: number; refused: number }> {
  const items = [...(await queuedWrites()), ...(await queuedUploads())]
  const pending = items.filter(isWaiting).length
  return { pending, refused: items.length - pending }
}

/** Only one tab sends at a time: the others wait for their turn, and find nothing left. */
export const whileNobodyReplays = <T>(work: () => Promise<T>): Promise<T> =>
  navigator.locks ? navigator.locks.request('zorvex-offline-replay', work) : work()

/** Sends all that waits in this browser: writes, then files and what waits for them, then what is only counted. */
export async function replayQueues(): Promise<void> {
  clearTimeout(timer)
  if (!onlineMonitor.online) return
  await whileNobodyReplays(async () => {
    await replayQueuedWrites()
    await replayQueuedWrites(true)
    await replayQueuedUploads()
    await replayQueuedWrites(true)
    await replayUsageEvents()
  })
  const { pending } = await countQueued()
  if (pending > 0) timer = setTimeout(() => void replayQueues().catch(() => undefined), nextTry)
}
