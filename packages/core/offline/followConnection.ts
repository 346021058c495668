import { onlineManager, type QueryClient } from '@tanstack/react-query'
import { onlineMonitor } from './onlineMonitor'
import { countQueued, replayQueues } from './replayQueues'
import { dropOldSnapshots, showSnapshots } from './snapshots'
import { installOfflineUploadQueue } from './uploadQueue'
import { currentOrigin } from './writeQueue'

/** Pages read again after this at the latest, even if a large file is still on its way. */
const headStart = 5000

async function sendChanges(queryClient: QueryClient): Promise<void> {
  const { pending } = await countQueued()
  if (pending === 0) return
  await replayQueues()
  await queryClient.invalidateQueries()
}

const warn = (error: unknown) => console.warn('[offline]', error)

/**
 * Keeps the page in step with its connection. Reading pauses while there is none; when it is back, the person's own
 * changes go first, or the lists would show what stood there before.
 */
export function followConnection(queryClient: QueryClient): void {
  installOfflineUploadQueue({
    getTenantId: () => currentOrigin().tenantId,
    getUserId: () => currentOrigin().userId,
  })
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
      void Promise.race([sendChanges(queryClient).catch(warn), patience]).then(() => setOnline(onlineMonitor.online))
    }),
  )
  void dropOldSnapshots().catch(warn)
  void (onlineMonitor.online ? sendChanges(queryClient) : showSnapshots(queryClient)).catch(warn)
}
