import { cacheFirst, isDocument, navigationNetworkFirst, staleWhileRevalidate } from './answers'
import { ASSET_CACHE, CACHE_NAMES, SHELL_CACHE, shellAddress, STATIC_CACHE, STATIC_PATHS } from './cacheNames'
import { extractCriticalUrls } from './criticalUrls'
import { openNotice, showNotice } from './notices'
import { checkKillSwitch, leave } from './removal'
import {
  type InstallEvent,
  type LastingEvent,
  type NoticeEvent,
  type PushEvent,
  type RequestEvent,
  workerScope,
} from './workerScope'

const MAX_PRECACHE_CHUNKS = 12

/** The phone application serves its own files under this name. */
const IS_LOCALHOST = location.hostname === 'localhost'

/**
 * Pages for people outside have a document of their own, and on one machine the backend answers at the same address.
 * What it says is never kept.
 */
const otherPaths: string[] = import.meta.env.OTHER_PATHS
/** The website has one as well: kept in place of the application's it would greet people without a connection. */
const sitePaths = new RegExp(import.meta.env.SITE_PATHS)

async function keepFirstFiles(): Promise<void> {
  const shells = await caches.open(SHELL_CACHE)
  const answer = await fetch(shellAddress, { cache: 'no-cache' })
  if (!isDocument(answer)) return
  const text = await answer.clone().text()
  await shells.put('/', answer).catch(() => undefined)
  const assets = await caches.open(ASSET_CACHE)
  const files = extractCriticalUrls(text).slice(0, MAX_PRECACHE_CHUNKS)
  await Promise.allSettled(files.map((file) => assets.add(file)))
}

async function dropOldReleases(): Promise<void> {
  const names = await caches.keys()
  await Promise.all(names.filter((name) => !CACHE_NAMES.has(name)).map((name) => caches.delete(name)))
}

function answerTo(request: Request): Promise<Response> | undefined {
  const { origin, pathname } = new URL(request.url)
  if (IS_LOCALHOST || request.method !== 'GET' || origin !== location.origin) return undefined
  if (otherPaths.some((path) => pathname.startsWith(path))) return undefined
  if (request.mode === 'navigate') {
    if (sitePaths.test(pathname)) return undefined
    void checkKillSwitch()
    return navigationNetworkFirst(request)
  }
  // Fonts and texts too, so that documents look the same, and pages speak the same, without a connection.
  if (/^\/(assets|fonts|locales)\//.test(pathname)) return cacheFirst(request, ASSET_CACHE)
  if (STATIC_PATHS.has(pathname) || pathname.startsWith('/images/')) return staleWhileRevalidate(request, STATIC_CACHE)
  return undefined
}

const on = <Kind extends LastingEvent>(name: string, listener: (event: Kind) => void) =>
  addEventListener(name, listener as (event: Event) => void)

/**
 * What goes to the backend does not pass here. A page that closes is gone before a worker has looked at its last words, and they with
 * it: others would go on hearing a silent line.
 */
async function leaveToNetwork(event: InstallEvent): Promise<void> {
  const conditions = [
    ...['POST', 'PUT', 'PATCH', 'DELETE'].map((requestMethod) => ({ requestMethod })),
    ...otherPaths.map((path) => ({ urlPattern: { pathname: `${path}*` } })),
  ]
  // Browsers that know no routes ask the listener below.
  await event.addRoutes?.(conditions.map((condition) => ({ condition, source: 'network' }))).catch(() => undefined)
}

on<InstallEvent>('install', (event) => {
  event.waitUntil(leaveToNetwork(event))
  const kept = IS_LOCALHOST ? Promise.resolve() : keepFirstFiles().catch(() => undefined)
  // A new release takes over at once, whatever tabs are open.
  event.waitUntil(kept.then(() => workerScope.skipWaiting()))
})

on('activate', (event) => {
  event.waitUntil(
    IS_LOCALHOST ? leave() : Promise.all([dropOldReleases(), workerScope.clients.claim(), checkKillSwitch()]),
  )
})

/** A few at a time: somebody may go offline soon, and the page needs the machine, too. */
async function keepFiles(files: string[]): Promise<void> {
  const left = [...files]
  const keepNext = async () => {
    for (let file = left.shift(); file; file = left.shift()) await answerTo(new Request(file))?.catch(() => undefined)
  }
  await Promise.all(Array.from({ length: 8 }, keepNext))
}

on<LastingEvent & { data?: string | { type?: string; files?: string[] } }>('message', (event) => {
  const { data } = event
  if (data === 'SKIP_WAITING') event.waitUntil(workerScope.skipWaiting())
  else if (typeof data === 'object' && data.type === 'KEEP_FILES') event.waitUntil(keepFiles(data.files ?? []))
})

on<PushEvent>('push', (event) => {
  if (event.data) event.waitUntil(showNotice(event.data.text()))
})

on<NoticeEvent>('notificationclick', (event) => {
  event.notification.close()
  event.waitUntil(openNotice(event.notification.data?.url ?? '/'))
})

on<RequestEvent>('fetch', (event) => {
  const answer = answerTo(event.request)
  if (answer) event.respondWith(answer)
})
