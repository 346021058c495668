import { edgeFunctionHeaders } from '~/packages/db/edgeFunctionHeaders'
import { backendKey, functionsAddress } from '~/packages/db/backendSettings'

const firstQuestion = 5000
const longestPause = 20_000
/** So long after the line went answers come in that were on their way. */
const lateAnswers = 1000

/** A browser that cannot tell counts as online. */
export const readBrowserOnline = (): boolean => globalThis.navigator?.onLine ?? true

/** Decides whether the page has a connection. `isServerThere` is asked after failures that the browser knows nothing of. */
export function createOnlineMonitor(isServerThere: () => Promise<boolean>) {
  const listeners = new Set<(isOnline: boolean) => void>()
  let online = readBrowserOnline()
  let question: ReturnType<typeof setTimeout> | undefined
  let hasStarted = false
  let lostAt = -Infinity

  const emit = () => {
    for (const listener of listeners) {
      try {
        listener(online)
      } catch (error) {
        console.error('[OnlineMonitor]', error)
      }
    }
  }
  const setOnline = (isOnline: boolean) => {
    if (isOnline) clearTimeout(question)
    if (isOnline === online) return
    online = isOnline
    emit()
  }
  const askAfter = (pause: number) => {
    clearTimeout(question)
    question = setTimeout(async () => {
      if (!readBrowserOnline()) return
      if (await isServerThere()) setOnline(true)
      else if (!online) askAfter(Math.min(pause * 2, longestPause))
    }, pause)
  }
  const followBrowser = () => {
    if (!readBrowserOnline()) lostAt = Date.now()
    setOnline(readBrowserOnline())
  }

  return {
    get online() {
      return online
    },
    start() {
      if (hasStarted || !globalThis.window) return
      hasStarted = true
      followBrowser()
      addEventListener('online', followBrowser)
      addEventListener('offline', followBrowser)
    },
    stop() {
      hasStarted = false
      clearTimeout(question)
      removeEventListener('online', followBrowser)
      removeEventListener('offline', followBrowser)
    },
    subscribe(listener: (isOnline: boolean) => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    emit,
    setOnline,
    readBrowserOnline,
    /** A request did not reach the server. Nothing tells the page when it would again, so it asks. */
    reportNetworkFailure() {
      if (!online) return
      setOnline(false)
      askAfter(firstQuestion)
    },
    reportNetworkSuccess() {
      if (Date.now() - lostAt > lateAnswers) setOnline(true)
    },
  }
}

export type OnlineMonitor = ReturnType<typeof createOnlineMonitor>

/** Any answer of the server will do, except that of a gateway in front of it. */
export async function isBackendThere(): Promise<boolean> {
  return fetch(`${functionsAddress}/ping`, {
    headers: edgeFunctionHeaders(backendKey),
    cache: 'no-store',
    signal: AbortSignal.timeout(10_000),
  }).then(
    ({ status }) => status < 500,
    () => false,
  )
}

/** The page's one answer to whether there is a connection. */
export const onlineMonitor = createOnlineMonitor(isBackendThere)
