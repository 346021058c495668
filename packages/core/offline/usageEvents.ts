import { backendClient } from '~/packages/db/backendClient'
import { changeOffline, type OfflineUsageItem, readOffline } from './offlineDatabase'
import { onlineMonitor } from './onlineMonitor'
import { isOwn } from './writeQueue'

const mostFailures = 10

let isRunning = false

/** The row to insert, marked as late, with the time at which it happened. */
export function lateEvent({ params, createdAt }: OfflineUsageItem) {
  const { metadata } = params
  const known = typeof metadata === 'object' && !Array.isArray(metadata) ? metadata : {}
  return { ...params, metadata: { ...known, client_ts: new Date(createdAt).toISOString(), replayed: true } }
}

/** Sends the use that was counted without a connection. What keeps failing is dropped: it serves figures only. */
export async function replayUsageEvents(): Promise<void> {
  if (isRunning || !onlineMonitor.online) return
  isRunning = true
  try {
    for (const item of (await readOffline('usage')).filter(isOwn)) {
      if (!onlineMonitor.online) return
      const { error } = await backendClient.from('usage_events').insert(lateEvent(item))
      const attempts = (item.attempts ?? 0) + 1
      await changeOffline(['usage'], ({ usage }) =>
        error && attempts <= mostFailures ? usage.put({ ...item, attempts }) : usage.delete(item.id),
      )
    }
  } finally {
    isRunning = false
  }
}
