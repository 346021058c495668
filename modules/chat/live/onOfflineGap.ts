type Step = { thresholdMs: number; action: () => void }

/** Does one thing once the browser is online again: that for the longest absence which was reached. */
export function onOfflineGap(steps: Step | Step[]): () => void {
  const sorted = [steps].flat().sort((one, other) => other.thresholdMs - one.thresholdMs)
  let since: number | undefined
  const leave = () => void (since = Date.now())
  const come = () => {
    const gap = since === undefined ? 0 : Date.now() - since
    since = undefined
    sorted.find(({ thresholdMs }) => thresholdMs <= gap)?.action()
  }
  window.addEventListener('offline', leave)
  window.addEventListener('online', come)
  return () => {
    window.removeEventListener('offline', leave)
    window.removeEventListener('online', come)
  }
}
