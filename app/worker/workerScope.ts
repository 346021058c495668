/** What a service worker has that a page has not. */
export type LastingEvent = Event & { waitUntil: (work: Promise<unknown>) => void }
type RouteCondition = { requestMethod: string } | { urlPattern: { pathname: string } }
export type InstallEvent = LastingEvent & {
  /** Newer browsers only. */
  addRoutes?: (routes: { condition: RouteCondition; source: 'network' }[]) => Promise<void>
}
export type RequestEvent = LastingEvent & { request: Request; respondWith: (answer: Promise<Response>) => void }
export type PushEvent = LastingEvent & { data: { text: () => string } | null }
export type NoticeEvent = LastingEvent & { notification: Notification }
export type PageWindow = Pick<MessagePort, 'postMessage'> & {
  url: string
  visibilityState?: string
  focus: () => Promise<unknown>
}

type WorkerScope = {
  skipWaiting: () => Promise<void>
  registration: ServiceWorkerRegistration
  clients: {
    claim: () => Promise<void>
    matchAll: (options: { type: 'window'; includeUncontrolled: boolean }) => Promise<PageWindow[]>
    openWindow?: (url: string) => Promise<unknown>
  }
}

export const workerScope = globalThis as unknown as WorkerScope
