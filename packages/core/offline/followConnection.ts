import { onlineManager, type QueryClient } from '@tanstack/react-query'
import { onReachability } from '~/packages/db/reachability'
import { isBackendThere, onlineMonitor } from './onlineMonitor'
import { onQueueChange } from './queueChanges'
import { countQueued, replayQueues } from './replayQueues'
import { dropOldSnapshots, showSnapshots } from './snapshots'
import { installOfflineUploadQueue } from './uploadQueue'
import { currentOrigin } from './writeQueue'

/** Pages read again after this at the latest, even if a large file is still on its way. */
const headStart = 5000

const warn = (error: unknown) => console.warn('[offline]', error)

let isDoubted = false

/** After a request without an answer. An extension may have blocked that one while all others pass. */
async function doubtConnection(): Promise<void> {
  if (isDoubted || !onlineMonitor.online) return
  isDoubted = true
  if (!(await isBackendThere())) onlineMonitor.reportNetworkFailure()
  isDoubted = false
}

/** A change that did not arrive is sent again after this. */
const nextTry = 3000

/** To look through all that is kept takes long; the first page goes before. */
const cleanAfter = 6000

/** Several changes sent in a row refresh the lists once. */
const refreshAfter = 200

/**
 * Keeps the page in step with its connection. Reading pauses while there is none; when it is back, the person's own
 * changes go first, or the lists would show what stood there before. Gives back how to stop.
 */
export function followConnection(queryClient: QueryClient): () => void {
  installOfflineUploadQueue({
    getTenantId: () => currentOrigin().tenantId,
    getUserId: () => currentOrigin().userId,
  })
  let refreshing: ReturnType<typeof setTimeout> | undefined
  const refresh = () => {
    clearTimeout(refreshing)
    refreshing = setTimeout(() => void queryClient.invalidateQueries(), refreshAfter)
  }
  const sendChanges = async () => {
    const { pending } = await countQueued()
    if (pending === 0) return
    await replayQueues()
    refresh()
  }

  onlineMonitor.start()
  onlineManager.setOnline(onlineMonitor.online)
  onlineManager.setEventListener((setOnline) =>
    onlineMonitor.subscribe((isOnline) => {
      if (!isOnline) {
        setOnline(false)
        void showSnapshots(queryClient).catch(warn)
        return
      }
      const patience = new Promise((resolve) => setTimeout(resolve, headStart))
      void Promise.race([sendChanges().catch(warn), patience]).then(() => setOnline(onlineMonitor.online))
    }),
  )
  const cleaning = setTimeout(() => void dropOldSnapshots().catch(warn), cleanAfter)
  void (onlineMonitor.online ? sendChanges() : showSnapshots(queryClient)).catch(warn)
  // What a closed tab has left behind goes out when the person comes back to this one.
  const onReturn = () => {
    if (document.visibilityState === 'visible') void sendChanges().catch(warn)
  }
  document.addEventListener('visibilitychange', onReturn)
  const stops = [
    () => clearTimeout(cleaning),
    () => document.removeEventListener('visibilitychange', onReturn),
    onReachability((isReached) => (isReached ? onlineMonitor.reportNetworkSuccess() : void doubtConnection())),
    onQueueChange((news) => {
      // Another tab may have sent what this one has just read in its old form.
      if (news === 'sent') refresh()
      // Its request was lost, although there is a connection.
      if (news === 'queued' && onlineMonitor.online) setTimeout(() => void sendChanges().catch(warn), nextTry)
    }),
  ]
  return () => stops.forEach((stop) => stop())
}
