/** What a service worker has that a page has not. */
export type LastingEvent = Event & { waitUntil: (work: Promise<unknown>) => void }
export type RequestEvent = LastingEvent & { request: Request; respondWith: (answer: Promise<Response>) => void }

type WorkerScope = {
  skipWaiting: () => Promise<void>
  registration: ServiceWorkerRegistration
  clients: {
    claim: () => Promise<void>
    matchAll: (options: { type: 'window'; includeUncontrolled: boolean }) => Promise<Pick<MessagePort, 'postMessage'>[]>
  }
}

export const workerScope = globalThis as unknown as WorkerScope
