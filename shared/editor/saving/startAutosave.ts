import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import type { PersistenceSnapshot, PersistenceState } from './persistence'
import type { SaveDocument } from './saveDocument'

const seconds = (count: number) => count * 1000
const usualPace = { quietTime: seconds(2), longestWait: seconds(15) }
/** After a failed save; from then on every minute. */
const retries = [seconds(5), seconds(15), seconds(60)]

/**
 * Saves after a quiet time, and at the latest after a longest wait that begins anew with every save. What failed is
 * tried again by itself, and at once when the connection returns. Gives back how to stop.
 */
export function startAutosave(
  persistence: PersistenceState,
  saveDocument: SaveDocument,
  { quietTime, longestWait } = usualPace,
): () => void {
  let quiet: ReturnType<typeof setTimeout> | undefined
  let latest: ReturnType<typeof setTimeout> | undefined
  let retry: ReturnType<typeof setTimeout> | undefined
  let failures = 0
  let seen: PersistenceSnapshot = { isDirty: false, isSaving: false }

  const save = () => void saveDocument('autosave')
  function clear(): void {
    for (const timer of [quiet, latest, retry]) clearTimeout(timer)
    quiet = latest = retry = undefined
  }

  function follow(): void {
    const now = persistence.state.get()
    const before = seen
    seen = now
    if (!now.isDirty) {
      failures = 0
      return clear()
    }
    const isChanged = now.lastChangedAt !== before.lastChangedAt
    if (isChanged) {
      clearTimeout(quiet)
      quiet = setTimeout(save, quietTime)
    }
    const hasEnded = before.isSaving && !now.isSaving
    if (hasEnded) {
      clearTimeout(latest)
      latest = undefined
    }
    if (hasEnded && now.saveError) {
      clearTimeout(retry)
      retry = setTimeout(save, retries[Math.min(failures, retries.length - 1)])
      failures += 1
    } else if (hasEnded) failures = 0
    const isWaiting = isChanged || (hasEnded && !now.saveError)
    if (isWaiting) latest ??= setTimeout(save, longestWait)
    return undefined
  }

  const stopFollowing = persistence.state.subscribe(follow)
  // A document may be opened with work that waits to be saved.
  follow()
  const stopWaiting = onlineMonitor.subscribe((isOnline) => {
    if (isOnline && persistence.state.get().isDirty) save()
  })
  return () => {
    stopFollowing()
    clear()
    stopWaiting()
  }
}
