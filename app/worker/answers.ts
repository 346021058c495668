import { SHELL_CACHE, shellAddress } from './cacheNames'

/** No stalled connection keeps a page away for longer. */
const NAVIGATION_NETWORK_TIMEOUT_MS = 3000

/** Neither the language nor the packing of a file makes it another one. */
const anyForm = { ignoreVary: true }

/** A redirected answer may be another site's page, and no browser takes it for a navigation later. */
export const isDocument = ({ ok, redirected, headers }: Response) =>
  ok && !redirected && headers.get('content-type')?.startsWith('text/html') === true

/** What a host answers that does not know the addresses of the application. */
const isMiss = ({ status }: Response) => status === 404 || status === 403

/** A browser without room answers all the same. */
const keep = (cache: Cache, request: Request | string, answer: Response) =>
  cache.put(request, answer.clone()).catch(() => undefined)

async function fetchDocument(request: Request | string, shells: Cache): Promise<Response> {
  const answer = await fetch(request)
  if (isDocument(answer)) void keep(shells, '/', answer)
  return answer
}

/** The newest page document; the one kept from last time while the network is away, slow or knows no such address. */
export async function navigationNetworkFirst(request: Request): Promise<Response> {
  const shells = await caches.open(SHELL_CACHE)
  const shell = await shells.match('/', anyForm)
  const network = fetchDocument(request, shells)
  if (!shell) {
    const first = await network.catch(() => undefined)
    if (first && !isMiss(first)) return first
    const root = await fetchDocument(shellAddress, shells).catch(() => undefined)
    return root?.ok ? root : network
  }
  const answer = network.then(
    (found) => (isMiss(found) ? shell : found),
    () => shell,
  )
  const patience = new Promise<Response>((resolve) => setTimeout(resolve, NAVIGATION_NETWORK_TIMEOUT_MS, shell))
  return Promise.race([answer, patience])
}

/** For files whose names change with their content. */
export async function cacheFirst(request: Request, cacheName: string): Promise<Response> {
  const cache = await caches.open(cacheName)
  const kept = await cache.match(request, anyForm)
  if (kept) return kept
  const answer = await fetch(request)
  if (answer.ok) void keep(cache, request, answer)
  return answer
}

/** For files that keep their names: at once from last time, and fresh the next time. */
export async function staleWhileRevalidate(request: Request, cacheName: string): Promise<Response> {
  const cache = await caches.open(cacheName)
  const kept = await cache.match(request, anyForm)
  const network = fetch(request).then((answer) => {
    if (answer.ok) void keep(cache, request, answer)
    return answer
  })
  if (!kept) return network
  network.catch(() => undefined)
  return kept
}
