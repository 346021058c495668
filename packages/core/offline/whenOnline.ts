import { onlineMonitor } from './onlineMonitor'

/** Waits as long as there is no connection. */
export const whenOnline = () =>
  new Promise<void>((resolve) => {
    if (onlineMonitor.online) return resolve()
    const stop = onlineMonitor.subscribe((isOnline) => {
      if (!isOnline) return
      stop()
      resolve()
    })
  })
